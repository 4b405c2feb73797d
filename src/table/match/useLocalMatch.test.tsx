// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getCareerStats } from '../../accounts/career/careerStats'
import { listMatchHistory } from '../../accounts/career/matchHistory'
import { seededRandom } from '../../engine/match/seededRandom'
import { pauseLocalMatches } from './pauseLocalMatches'
import { type LocalMatchOptions, useLocalMatch } from './useLocalMatch'

beforeEach(() => {
  // The fake clock also drives `Date`, so `wait` moves the timers and `Date.now()` forward
  // together.
  vi.useFakeTimers()
  // Each test starts from the same seed, so whatever draws from `Math.random` gets the same
  // numbers in each run.
  vi.spyOn(Math, 'random').mockImplementation(seededRandom(11))
})
afterEach(() => {
  // Unmounts first, while the fake timers are still installed, so that the hook clears its timers
  // on the same clock that created them.
  cleanup()
  vi.restoreAllMocks()
  vi.useRealTimers()
})

/**
 * Opens a match whose services only record their calls. `steps` keeps the order of the calls
 * across services, while the other arrays keep the reported values.
 */
function openMatch(options: Partial<LocalMatchOptions> = {}) {
  const steps: string[] = []
  const appliedRewards: unknown[] = []
  const minutes: number[] = []
  const hands: number[] = []
  const services: LocalMatchOptions['services'] = {
    countHands: ({ handsPlayed }) => hands.push(handsPlayed),
    applyMatchEnd: ({ mode, matchId, handsPlayed }) => {
      steps.push(`progress ${mode}`)
      appliedRewards.push({ matchId, handsPlayed })
    },
    considerInterstitial: () => {
      steps.push('interstitial')
      // Fails on purpose after recording the call. The summary must still be staged and opened.
      throw new Error('no ads here')
    },
    stageSummary: ({ matchModeKind }, { durationMs }) => {
      steps.push(`summary ${matchModeKind}`)
      minutes.push(durationMs / 60_000)
    },
    openSummary: () => steps.push('open'),
  }
  // `options` is spread last, so a test can replace any default, for example the mode `quick`.
  const hook = renderHook(() => useLocalMatch({ mode: 'quick', continuationVote: false, services, ...options }))
  // `act` applies the renders caused by the timers before it returns, so the next line can read
  // `result.current` directly.
  const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
  return { ...hook, steps, applied: appliedRewards, minutes, hands, wait }
}

it('deals, waits for the player, counts down every second and accepts a bid', () => {
  const { result, wait } = openMatch()
  // After these 4030 ms it is the player's turn with 15 seconds on the clock. Another 1400 ms
  // leave about 13.6 seconds, which are shown as 14.
  wait(2980 + 350 + 700)
  expect(result.current.phase).toBe('FIRST_ASK_OPEN')
  expect(result.current.view.phaseTimerSeconds).toBe(15)
  wait(1400)
  expect(result.current.view.phaseTimerSeconds).toBe(14)
  act(() => result.current.callbacks.onPickFourCardBid?.(80))
  // Read again after picking the bid, because each render puts a new view into `result.current`.
  const [card] = result.current.view.trumpPickCandidates
  expect(result.current.view.phaseTimerSeconds).toBe(14)
  act(() => result.current.callbacks.onConfirmBidWithTrump?.())
  expect(result.current.view.currentBid, 'no trump card is marked yet').toBeNull()
  act(() => result.current.callbacks.onLockTrumpCard?.(card.id))
  act(() => result.current.callbacks.onConfirmBidWithTrump?.())
  expect(result.current.view.currentBid).toMatchObject({ bidder: 'P1', value: 80 })
})

it('every step after a match runs once, even if another one fails', () => {
  const { result, steps, applied, hands, wait } = openMatch({ mode: 'match' })
  // Nobody taps in this test, so time alone must carry the match to its end. The limit of 120
  // steps of one minute keeps a match that never ends from hanging the test.
  for (let minutes = 0; minutes < 120 && !result.current.reward.enabled; minutes++) wait(60_000)
  const { reward } = result.current
  expect(reward).toMatchObject({ enabled: true, mode: 'pro', matchType: 'completed' })
  // Exactly one report is expected. If the match takes 7 hands, the reward says 6 and this report
  // says 7.
  expect(applied, 'the reward leaves out the last hand').toEqual([
    { matchId: reward.matchId, handsPlayed: reward.handsPlayed + 1 },
  ])
  // The expected counts are 1, 2, 3 and so on, so a hand that is counted twice or skipped breaks
  // the sequence.
  expect(hands, 'each hand counts when it is over').toEqual(hands.map((_, index) => index + 1))
  expect(hands).toHaveLength(reward.handsPlayed + 1)
  // The reward is enabled while the last scorecard is still shown. The further minute lets the
  // scorecard end, and only then do the steps after `progress` run.
  wait(60_000)
  // The same match has several names: the mode `match` is `tournament` in the progress and the
  // summary, `pro` in the reward and `quickplay` in the history.
  expect(steps).toEqual(['progress tournament', 'interstitial', 'summary tournament', 'open'])
  expect(listMatchHistory()).toMatchObject([{ id: reward.matchId, mode: 'quickplay' }])
  expect(getCareerStats().matchesPlayed).toBe(1)
})

it('the reported duration excludes the hour in which the match was paused', () => {
  // Starts late, with one lifeline on each side, so that the match ends within the ten minutes
  // that the loop below allows.
  const begin = { handNumber: 9, lifelines: { A: 1, B: 1 } }
  const { steps, minutes, wait } = openMatch({ settings: { begin } })
  let comeBack = () => {}
  act(() => {
    comeBack = pauseLocalMatches()
  })
  wait(3_600_000)
  act(comeBack)
  for (let attempt = 0; attempt < 60 && !steps.includes('open'); attempt++) wait(10_000)
  expect(minutes).toHaveLength(1)
  expect(minutes[0]).toBeGreaterThan(1)
  // With the paused hour included, the duration would be more than 60 minutes.
  expect(minutes[0]).toBeLessThan(10)
})

it('continues when the device’s clock is set back', () => {
  const { result, wait } = openMatch()
  wait(2980 + 350 + 700)
  // Changes the date without running any timers. If the end of the turn were compared with the
  // plain clock, it would now come an hour late, and the 16 seconds below would not be enough for
  // the turn of 15.
  vi.setSystemTime(Date.now() - 3_600_000)
  wait(16_000)
  expect(result.current.phase).toBe('FIRST_OUTBID')
})

it.each([
  ['the page is out of sight', 'hidden'],
  ['the settings lie over the table', 'covered'],
  ['the device sleeps', 'asleep'],
] as const)('waits for the player while %s', (_case, away) => {
  const { result, wait } = openMatch()
  // `document.hidden` is a getter, so the test replaces its result and then sends the event that a
  // browser would send.
  const hidden = vi.spyOn(document, 'hidden', 'get')
  const turnTo = (isHidden: boolean) => {
    hidden.mockReturnValue(isHidden)
    act(() => void document.dispatchEvent(new Event('visibilitychange')))
  }
  // Stops 5.5 seconds into the turn. The remaining 9.5 seconds are shown as 10.
  wait(2980 + 350 + 700 + 5500)
  if (away === 'asleep') {
    // Sleep is a jump of the clock during which no timer runs. Only the second after it may count,
    // so 8.5 seconds remain, shown as 9.
    vi.setSystemTime(Date.now() + 60_000)
    wait(1000)
  } else {
    // Each way of being away has its own way back: the page becomes visible again, or the function
    // returned by `pauseLocalMatches` is called.
    let comeBack = () => turnTo(false)
    if (away === 'hidden') turnTo(true)
    else
      act(() => {
        comeBack = pauseLocalMatches()
      })
    wait(60_000)
    // No seat may show a running countdown during the pause.
    expect(result.current.view.seats.filter(({ timerStartedAtMs }) => timerStartedAtMs)).toEqual([])
    act(comeBack)
  }
  expect(result.current.phase).toBe('FIRST_ASK_OPEN')
  expect(result.current.view.phaseTimerSeconds).toBe(away === 'asleep' ? 9 : 10)
  // Longer than the 9.5 seconds that remain at most, so the turn must now run out.
  wait(11_000)
  expect(result.current.phase).toBe('FIRST_OUTBID')
})

it('clears all timers', () => {
  const { unmount, wait } = openMatch()
  wait(20_000)
  unmount()
  // An interval or timeout that outlives the hook would still be counted here.
  expect(vi.getTimerCount()).toBe(0)
})
