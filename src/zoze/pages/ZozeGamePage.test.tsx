// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setMatchPacing } from '../../lobby/pacing/matchPacing'
import { updateAudioPrefs } from '../../shell/audio/audioPrefs'
import { getSfxEngine } from '../../shell/audio/sfxEngine'
import { pauseLocalMatches } from '../../table/match/pauseLocalMatches'
import { lastMatchSummary } from '../match/zozeMatchSummary'
import { chooseZozePlay } from '../players/chooseZozePlay'
import { ZozeGamePage } from './ZozeGamePage'

// Wraps the real function in a spy, so bots choose cards by the normal rules while one test can
// replace a single call with an error.
vi.mock(import('../players/chooseZozePlay'), async (load) => {
  const original = await load()
  return { chooseZozePlay: vi.fn(original.chooseZozePlay) }
})

beforeEach(() => {
  // The start time is fixed because the summary test compares the match duration with `summary.ts
  // - 1_000_000`.
  vi.useFakeTimers({ now: 1_000_000 })
  vi.stubGlobal('fetch', () => new Promise(() => {}))
  vi.spyOn(Math, 'random').mockReturnValue(0.25)
  localStorage.clear()
  sessionStorage.clear()
  setMatchPacing('standard')
})
afterEach(() => {
  // Unmounting comes before the real timers return, so effects that clear timers on unmount still
  // reach the fake clock that created them.
  cleanup()
  vi.restoreAllMocks()
  vi.unstubAllGlobals()
  vi.unstubAllEnvs()
  vi.useRealTimers()
})

const open = () =>
  render(
    <MemoryRouter>
      <ZozeGamePage />
    </MemoryRouter>,
  )
const at = (testId: string) => screen.getByTestId(testId)
const wait = (ms: number) => act(() => vi.advanceTimersByTime(ms))
/** Declares hearts as the trump suit, then waits until taps on cards are accepted again. */
function declareHearts() {
  fireEvent.click(at('zoze-declare-hearts'))
  wait(350)
}
const playableCards = () => document.querySelectorAll<HTMLElement>('[data-testid="zoze-hand"] [data-pressable]')
const countCardsOnTable = () => at('zoze-trick-area').querySelectorAll('[data-testid^="zoze-trick-card-"]').length

/** Chooses the trump suits and plays the cards for the human player until the match is over. */
function playOut() {
  // The limit of 400 steps ends the loop if a match gets stuck, and the caller's checks then fail
  // instead of the test hanging.
  for (let i = 0; i < 400 && !screen.queryByTestId('zoze-match-over'); i++) {
    const suit = screen.queryByTestId('zoze-declare-diamonds')
    if (suit) fireEvent.click(suit)
    else if (playableCards().length > 0) fireEvent.click(playableCards()[0])
    // Longer than the 350 ms after a declaration in which taps on cards are ignored, so the next
    // step can play a card.
    wait(1800)
  }
}

test('the hakem sees five cards, and the bots play after their delays', () => {
  open()
  expect(at('zoze-declare-modal').querySelectorAll('.zoze-card')).toHaveLength(5)
  expect(at('zoze-hand').inert).toBe(true)
  declareHearts()
  expect(screen.queryByTestId('zoze-declare-modal')).toBeNull()
  expect(playableCards()).toHaveLength(13)
  fireEvent.click(playableCards()[0])
  expect(playableCards()).toHaveLength(0)
  // Bots play 1400, 2800 and 4200 ms after the player's card, and each round checks that nothing
  // happens 1 ms too early. The third bot completes the trick, so the table is then empty and the
  // four cards appear as the last trick.
  for (const played of [1, 2, 3]) {
    expect(countCardsOnTable()).toBe(played)
    wait(1399)
    expect(countCardsOnTable()).toBe(played)
    wait(1)
  }
  expect(countCardsOnTable()).toBe(0)
  expect(at('zoze-last-trick').querySelectorAll('.zoze-card')).toHaveLength(4)
  expect(at('zoze-trick-toast').textContent).toMatch(/^Trick 1 → (You|Garvand|Nilaveh|Tavushan)$/)
})

// Compared with the 1400 ms of the standard pacing, 770 ms is a factor of 0.55 and 1680 ms a
// factor of 1.2.
test.each([
  ['fast', 770],
  ['slow', 1680],
] as const)('with the pacing setting "%s", a bot plays after %i ms', (pace, afterMs) => {
  setMatchPacing(pace)
  open()
  declareHearts()
  fireEvent.click(playableCards()[0])
  wait(afterMs - 1)
  expect(countCardsOnTable()).toBe(1)
  wait(1)
  expect(countCardsOnTable()).toBe(2)
})

test("screen readers announce the trump suit, the hand, each card and the player's turn", async () => {
  open()
  const announcements: string[] = []
  const listen = (changes: MutationRecord[]) => {
    for (const { addedNodes } of changes)
      for (const { textContent } of addedNodes) announcements.push(textContent ?? '')
  }
  new MutationObserver(listen).observe(at('zoze-words'), { childList: true })
  // A mutation observer receives its records asynchronously, not during the change. Advancing the
  // fake clock alone is therefore not enough, and the test has to await between its steps.
  const flushUpdates = () => act(async () => {})
  declareHearts()
  await flushUpdates()
  fireEvent.click(playableCards()[0])
  for (let i = 0; i < 3; i++) {
    await flushUpdates()
    wait(1400)
  }
  wait(200)
  await flushUpdates()
  expect(announcements[2].split(/[,;]/)).toHaveLength(13)
  // Cuts each line at its first colon, so the card names after "Your cards" are not compared. The
  // eight lines are four opening ones and the four plays of the first trick.
  expect(announcements.slice(0, 8).map((line) => line.replace(/: .*/, ''))).toEqual([
    'Your partner is Nilaveh, your opponents are Garvand and Tavushan',
    'You declare Hearts as zoze',
    'Your cards',
    'Your turn',
    ...['You', 'Tavushan', 'Nilaveh', 'Garvand'],
  ])
})

test('the trick that decides a dast is visible before the banner covers it', () => {
  open()
  declareHearts()
  const isDecided = () => at('zoze-scorebar').textContent?.includes('7 of 7 tricks')
  for (let i = 0; i < 2000 && !isDecided(); i++) {
    if (playableCards().length > 0) fireEvent.click(playableCards()[0])
    // Steps of 100 ms stop the loop soon after the deciding trick. A longer step could run past
    // the moment in which the banner is still absent.
    wait(100)
  }
  expect(at('zoze-last-trick').querySelectorAll('.zoze-card')).toHaveLength(4)
  expect(screen.queryByTestId('zoze-dast-banner')).toBeNull()
  wait(700)
  expect(at('zoze-dast-banner').textContent).toMatch(/take the Dast/)
})

test('a double tap does not play a second card by accident', () => {
  open()
  // Clicks directly because `declareHearts` would also wait the 350 ms in which the first tap must
  // be ignored.
  fireEvent.click(at('zoze-declare-hearts'))
  const [first, second] = playableCards()
  fireEvent.click(first)
  expect(countCardsOnTable()).toBe(0)
  wait(350)
  fireEvent.click(first)
  fireEvent.click(second)
  expect([countCardsOnTable(), at('zoze-hand').querySelectorAll('.zoze-card').length]).toEqual([1, 12])
})

test('the match continues after an error of a bot, and its summary is complete', () => {
  const consoleError = vi.spyOn(console, 'error').mockImplementation(() => {})
  const fault = new Error('no idea')
  vi.stubEnv('VITE_FAST_MATCHES', '1')
  // The page reads this value once, on its first render, and only if the flag stubbed above is
  // "1". Both must be set before `open()`. From 5:5, each team needs two more points.
  window.__zoze_settings = { dastsWonInMatch: { A: 5, B: 5 } }
  vi.mocked(chooseZozePlay).mockImplementationOnce(() => {
    throw fault
  })
  open()
  playOut()
  expect(consoleError.mock.calls).toEqual([['Zoze bot error', fault]])
  const summary = lastMatchSummary.read()
  if (!summary) throw new Error('no summary')
  const { dastsFor, dastsAgainst, totalTricks, tricksFor, zozeDeclarations, kotsFor, kotsAgainst } = summary
  expect(at('zoze-match-over').textContent).toContain(`Dasts ${dastsFor} — ${dastsAgainst}`)
  wait(200)
  expect(at('zoze-words').textContent).toContain(`Dasts: your team ${dastsFor}, opponents ${dastsAgainst}`)
  // Recovers the number of dasts played from the points. The 10 starting points are subtracted,
  // and so is one point per kot, because a kot is a single dast worth two. For example, 7:6 with
  // one kot gives 13 - 10 - 1 = 2 dasts.
  const dasts = dastsFor + dastsAgainst - 10 - kotsFor - kotsAgainst
  expect(dasts).toBeGreaterThan(1)
  expect(zozeDeclarations.map(({ dastIndex }) => dastIndex)).toEqual(Array.from({ length: dasts }, (_, i) => i))
  expect(totalTricks).toBeGreaterThanOrEqual(7 * dasts)
  expect(tricksFor).toBeLessThan(totalTricks)
  expect(summary.durationMs).toBe(summary.ts - 1_000_000)
  fireEvent.click(at('zoze-rematch'))
  expect(at('zoze-scorebar').textContent).toContain('Your team5/70 of 7 tricks')
  expect(at('zoze-declare-modal')).toBeTruthy()
})

test('the summary contains how long the player was away, and a rematch starts from zero', () => {
  vi.stubEnv('VITE_FAST_MATCHES', '1')
  window.__zoze_settings = { dastsWonInMatch: { A: 6, B: 6 } }
  open()
  // Two matches run on the same page, the second after a rematch. It must report exactly one hour
  // away; a total carried over from the first match would give four.
  for (const hours of [3, 1]) {
    let resume = () => {}
    act(() => {
      resume = pauseLocalMatches()
    })
    wait(hours * 3_600_000)
    act(resume)
    playOut()
    expect(lastMatchSummary.read()?.awayMs).toBe(hours * 3_600_000)
    fireEvent.click(at('zoze-rematch'))
  }
})

// The columns are the stored setting of this game, the sound setting of the application and the
// expected mute state. A stored "1" or "0" wins over the application, while null stores nothing
// and lets the application decide.
test.each([
  ['silenced application', null, false, true],
  ['application with sound', null, true, false],
  ['own switch on', '1', false, false],
  ['own switch off', '0', true, true],
])('%s: the table uses this setting, and restores the previous one at the end', (_, own, isOn, isMuted) => {
  updateAudioPrefs({ soundOn: isOn })
  if (own !== null) localStorage.setItem('sarvel:setting:sound-on', own)
  const { unmount } = open()
  expect(getSfxEngine().isMuted()).toBe(isMuted)
  unmount()
  expect(getSfxEngine().isMuted()).toBe(!isOn)
})
