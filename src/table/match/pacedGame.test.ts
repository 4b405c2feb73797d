// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createLocalDriver } from './localDriver'
import { pacedGame, pacedSeconds } from './pacedGame'

/**
 * A small game for these tests. The players alternately take one to three stones; the bot always takes two, or the last
 * one.
 */
type Stones = { readonly left: number; readonly mine: boolean }

/**
 * Shared by all tests and cleared before each one, because the second test counts its calls.
 */
const onRefusal = vi.fn()
function play(stones: Stones, taken: number): Stones {
  if (taken > 3 || taken > stones.left) throw new Error(`${taken} are too many`)
  return { left: stones.left - taken, mine: !stones.mine }
}

/**
 * Opens a table with the driver already running. The returned functions read the driver's snapshot
 * on each call, so they show the latest state.
 */
function openTable(left: number) {
  const moveLog: string[] = []
  const game = pacedGame<Stones, number>({
    begin: () => ({ left, mine: true }),
    play,
    // The plan is null on the player's turn and when no stones are left, so no move is due then.
    next: ({ left, mine }) => (mine || left === 0 ? null : { afterMs: 1500, choose: () => 2 }),
    countdown: ({ mine }) => (mine ? { turn: 'mine', seconds: 20 } : null),
    onMoveError: onRefusal,
  })
  const driver = createLocalDriver(game, (moves, { game }) => {
    // The effect holds the state before the move, while game is the state after it, which gives
    // lines such as '10 - 1 = 9'.
    for (const { move, before } of moves) moveLog.push(`${before.left} - ${move} = ${game.left}`)
  })
  const close = driver.run()
  const sendMove = (move: number) => driver.send({ kind: 'move', move })
  const seconds = () => pacedSeconds(driver.read().state, driver.read().nowMs)
  return { told: moveLog, take: sendMove, seconds, close, left: () => driver.read().state.game.left }
}

beforeEach(() => {
  // Fake timers also replace Date, so the driver's clock and its timeouts advance together.
  vi.useFakeTimers()
  onRefusal.mockClear()
})
afterEach(() => {
  vi.restoreAllMocks()
  vi.useRealTimers()
})

it('the bot moves after its delay, and the player has unlimited time', () => {
  const { told: moveLog, take, seconds, close } = openTable(10)
  vi.advanceTimersByTime(4500)
  // The snapshot was last renewed by the tick at 4000 ms, and 20 - 4 leaves 16 seconds.
  expect(seconds()).toBe(16)
  vi.advanceTimersByTime(3_600_000)
  // The expired countdown plans no further tick, and the hour of waiting is not taken for sleep,
  // so the player's move still counts.
  expect(seconds()).toBe(0)
  expect(take(1)).toBe(true)
  vi.advanceTimersByTime(1400)
  expect(moveLog).toEqual(['10 - 1 = 9'])
  vi.advanceTimersByTime(100)
  expect(moveLog).toEqual(['10 - 1 = 9', '9 - 2 = 7'])
  expect(seconds()).toBe(20)
  close()
  expect(vi.getTimerCount()).toBe(0)
})

it('an illegal move leaves the state unchanged and is not repeated', () => {
  const { take, left } = openTable(2)
  expect(take(4)).toBe(false)
  expect(left()).toBe(2)
  take(1)
  vi.advanceTimersByTime(60_000)
  expect(left()).toBe(1)
  // One call comes from the player's 4. The other comes from the bot, whose 2 exceeds the one
  // stone left; its deadline is then cleared, so a minute brings no second attempt.
  expect(onRefusal).toHaveBeenCalledTimes(2)
})

it('the game is paused while a phone is in portrait orientation', () => {
  let isUpright = false
  let turn = () => {}
  const media = {
    // A getter, because the driver queries the orientation again on each change.
    get matches() {
      return isUpright
    },
    addEventListener: (_: string, listener: () => void) => {
      turn = listener
    },
    removeEventListener: () => {},
  }
  // Has to come before openTable, since run looks up matchMedia to attach its listener.
  vi.stubGlobal('matchMedia', () => media)
  const { take, left } = openTable(10)
  take(1)
  vi.advanceTimersByTime(1000)
  isUpright = true
  turn()
  vi.advanceTimersByTime(60_000)
  expect(left()).toBe(9)
  isUpright = false
  turn()
  // The bot had waited 1000 of its 1500 ms before the pause. The 60 seconds move its deadline
  // along, so 500 ms remain: nothing after 499, the move one later.
  vi.advanceTimersByTime(499)
  expect(left()).toBe(9)
  vi.advanceTimersByTime(1)
  expect(left()).toBe(7)
  vi.unstubAllGlobals()
})
