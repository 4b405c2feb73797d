// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { TABLE_PHASE } from '../../engine/view/tableView'
import { createLocalDriver } from '../../table/match/localDriver'
import { pacedGame, pacedSeconds } from '../../table/match/pacedGame'
import { botMove } from '../players/botMove'
import { kestaniRules } from './kestaniPace'
import { createKestaniTable, type MatchStart } from './kestaniTable'
import { kestaniTableView } from './kestaniTableView'
import { summaryOf } from './matchLog'
import { type KestaniDriver, tableActions } from './tableActions'

// The tests run on a fake clock, so delays of seconds pass at once and can be measured exactly.
beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

/**
 * Opens a table with the real rules and a local driver, and records when the phase on screen
 * changes. The tier is `Pro` for all bots, and the fixed card delay makes the durations
 * predictable.
 */
function openTable(beginning: MatchStart, cardDelayMs = 1500) {
  const phases: { phase: TABLE_PHASE; atMs: number }[] = []
  const rules = kestaniRules(() => createKestaniTable('Pro', beginning), { cardDelayMs: () => cardDelayMs })
  const driver: KestaniDriver = createLocalDriver(pacedGame(rules), () => {})
  const table = () => driver.read().state.game
  const screen = () => {
    const { state, nowMs } = driver.read()
    return kestaniTableView(state.game, { seconds: pacedSeconds(state, nowMs), total: null })
  }
  const beganAtMs = Date.now()
  const note = () => {
    const { phase } = screen()
    // Updates within the same phase are skipped, so each entry marks the start of a phase.
    if (phase !== phases.at(-1)?.phase) phases.push({ phase, atMs: Date.now() - beganAtMs })
  }
  // The first phase is noted before the driver runs, which gives it a start time of 0.
  note()
  driver.subscribe(note)
  const close = driver.run()
  /** Lets the strongest bot play for the player, one second per move. */
  const playOn = (isDone: () => boolean) => {
    // The limit of 20,000 steps of 20 ms equals 400 seconds on the fake clock. If the condition is
    // never met, the loop ends and the expectations after it can fail.
    for (let i = 0; i < 20_000 && !isDone(); i++) {
      const { match, scene } = table()
      const isMine = screen().seats.some((seat) => seat.isLocalPlayer && seat.isActive)
      if (isMine && !scene) driver.send({ kind: 'move', move: { kind: 'act', action: botMove(match, 'P1') } })
      vi.advanceTimersByTime(20)
    }
  }
  return { phases, table, screen, playOn, close, actions: tableActions(driver) }
}

it('shows the fourth card of a trick, and then the result for its full duration', () => {
  const { phases, screen, playOn, close } = openTable({ matchSeed: 29 })
  playOn(() => screen().phase === 'TRICK_PAUSE')
  expect(screen().trick.length).toBe(4)
  expect(screen().trickWinner?.trickNumber).toBe(1)
  playOn(() => screen().phase === 'SCORECARD')
  // After 2100 ms, 2.9 of the 5 seconds are left, which the countdown shows as 3.
  expect(screen().scorecard?.countdownSeconds).toBe(5)
  vi.advanceTimersByTime(2100)
  expect(screen().scorecard?.countdownSeconds).toBe(3)
  playOn(() => screen().phase === 'FIRST_ASK_OPEN')
  // `slice(1)` shifts the list by one, so `phases[i]` is the phase before the entry at hand.
  // Starts at 0 and 900 give the first phase a length of 900 ms. The last phase has no end and is
  // left out.
  const lengths = phases.slice(1).map(({ atMs }, i) => [phases[i].phase, atMs - phases[i].atMs] as const)
  // The set keeps distinct lengths, so a single value means that every occurrence lasted equally
  // long.
  const lengthOf = (phase: TABLE_PHASE) => new Set(lengths.filter(([name]) => name === phase).map(([, ms]) => ms))
  expect([...lengthOf('DEAL_FIRST_4')]).toEqual([900])
  expect([...lengthOf('TRICK_PAUSE')]).toEqual([1240])
  expect([...lengthOf('SCORECARD')]).toEqual([5000])
  close()
  // No timer may be left once the table is closed.
  expect(vi.getTimerCount()).toBe(0)
})

// Two scenes follow each other here: `trumpOpened` with `isTrickWon` set, and then `trickWon`. The
// four cards have to stay the same through both.
it('shows a trump that the last card reveals before the trick is collected', () => {
  const { table, screen, playOn, close } = openTable({ matchSeed: 6 })
  playOn(() => table().scene?.kind === 'trumpOpened' && screen().trick.length === 4)
  const firstScreen = screen()
  expect([firstScreen.phase, firstScreen.trick.length, firstScreen.trump?.revealed]).toEqual(['PLAYING', 4, true])
  vi.advanceTimersByTime(1500)
  expect([screen().phase, screen().trick]).toEqual(['TRICK_PAUSE', firstScreen.trick])
  close()
})

it('plays no card while the revealed trump is shown, even at the highest speed', () => {
  // The card delay of 800 ms is shorter than the banner, so the wait of the next bot comes down to
  // 0 and the scene alone holds back its card.
  const { table, screen, playOn, close } = openTable({ matchSeed: 3 }, 800)
  playOn(() => table().scene?.kind === 'trumpOpened' && screen().trick.length < 4)
  const { trick } = screen()
  expect(table().match.trump?.revealed).toBe(true)
  vi.advanceTimersByTime(1499)
  expect([screen().trick, screen().seats.some((seat) => seat.isActive)]).toEqual([trick, false])
  playOn(() => screen().phase === 'TRICK_PAUSE')
  expect(screen().trick.length).toBe(4)
  close()
})

it('explains why a hand is dealt again, and accepts no move meanwhile', () => {
  const { screen, table, playOn, actions, close } = openTable({ matchSeed: 8 })
  playOn(() => screen().phase === 'INVALID_D5')
  // The four cards are those of the cancelled hand, before the second half of the deal.
  expect([screen().phaseTimerSeconds, screen().hand.length]).toEqual([3, 4])
  actions.onPassBid()
  // The match behind the scene has already been dealt again, so a pass that got through would act
  // on the new hand.
  expect(table().match.currentBid).toBeNull()
  vi.advanceTimersByTime(3000)
  expect(screen()).toMatchObject({ phase: 'FIRST_ASK_OPEN', legalBidValues: [16, 17, 18, 19] })
  close()
})

it('uses the trump card that the player selected, or the weakest card of the longest suit', () => {
  for (const pickedCardId of ['diamonds-9', null]) {
    const { screen, table, playOn, actions, close } = openTable({ matchSeed: 29 })
    playOn(() => screen().phase === 'FIRST_ASK_OPEN')
    actions.onSelectBidValue(18)
    // The expected bid is 18, so the selected value counts and not the -1 passed here.
    actions.onPlaceBid(-1)
    vi.advanceTimersByTime(4000)
    if (pickedCardId) actions.onSelectTrumpCard(pickedCardId)
    // `selectKestaniTrump` stores the mode it receives, so the expected `HIDDEN` means that this
    // request for `OPEN` is replaced on the way.
    actions.onChooseOpenClosed('OPEN')
    const { match } = table()
    expect([match.currentBid?.value, match.trump?.mode, match.trumpCard?.id]).toEqual([
      18,
      'HIDDEN',
      pickedCardId ?? 'spades-10',
    ])
    close()
  }
})

it('logs each hand and the points of each player for the summary', () => {
  // Three life points per team keep the match short.
  const { table, playOn, close } = openTable({ matchSeed: 304, lifePoints: { A: 3, B: 3 } })
  playOn(() => table().isFinished)
  const { match, log } = table()
  const summary = summaryOf(match, log, 'm1')
  expect(summary.hands.map(({ n }) => n)).toEqual(Array.from({ length: match.handIndex + 1 }, (_, i) => i + 1))
  for (const { capturedA, capturedB, meta } of summary.hands)
    expect([capturedA + capturedB, meta !== '']).toEqual([29, true])
  // The seats share 28 card points per hand, but the teams share 29. Two hands would give 56 here
  // and 58 in the records.
  const capturedPoints = Object.values(log.pointsBySeat).reduce((sum, points) => sum + points, 0)
  expect(capturedPoints).toBe(28 * summary.hands.length)
  const { A, B } = summary.finalLifePoints
  // The score of the leading team is the number of hands played, and the other team gets 0.
  expect([summary.teamA.score, summary.teamB.score]).toEqual(
    A > B ? [summary.hands.length, 0] : [0, summary.hands.length],
  )
  expect(summary.outcome).toBe(A > B ? 'win' : 'loss')
  close()
})
