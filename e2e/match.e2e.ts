/*
 * Plays whole matches in the browser and checks what follows them: the summary, the rewards, the
 * stored records and the timers. Matches are shortened by settings handed to the init script, and
 * `play` makes the moves until its stop condition holds, returning the number of cards. The
 * summary is compared with the match log in session storage, which serves as the link between
 * table and summary page. Tests of rewards and levels skip the match and write such records to
 * storage themselves before opening the summary.
 */
import { expect, type Page } from '@playwright/test'
import type { MatchLog } from '../src/table/summary/matchLog'
import { openAndLoseConnection } from './loseConnection'
import { collectErrors, hasReached, play } from './playMatch'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { clearBrowser, newAccount, signIn } from './signIn'
import { test } from './test'
import { waitForHistory } from './waitForHistory'

/**
 * Settings for matches that the test plays itself. All delays are short, but players have ten seconds for each turn
 * (200 × 0.05), so that the test can play every card even on a busy machine.
 */
const PLAYED_BY_TEST = { clockScale: 0.05, turnSeconds: 200, begin: LAST_HAND_SETTINGS }
/**
 * Nobody has to react in this match, so its clock scale is even smaller. It starts at hand 7 with
 * three lifelines for each team, which keeps it short.
 */
const WITHOUT_INPUT = { clockScale: 0.02, begin: { handNumber: 7, lifelines: { A: 3, B: 3 } } }

const isSummaryOpen = (page: Page) => hasReached(page, '/match-summary')

/**
 * Without a stored log, this returns null, and callers fail as soon as they read a property of it.
 */
const matchLogOf = (page: Page): Promise<MatchLog> =>
  page.evaluate(() => JSON.parse(sessionStorage.getItem('velmora304.matchStory.v1') ?? 'null'))

/** Returns the number of tricks in all hands. A hand ends early once it is decided. */
async function tricksOf(page: Page) {
  const { hands } = await matchLogOf(page)
  // Each trick counts for one seat. A hand in which the seats took 2, 1, 3 and 0 tricks adds 6,
  // which is also the number of cards that each player put down in it.
  return hands.flatMap(({ tricksOfSeat }) => Object.values(tricksOfSeat)).reduce((sum, tricks) => sum + tricks, 0)
}

async function expectCorrectSummary(page: Page) {
  const scores = ['a', 'b'].map((team) => page.getByTestId(`ms-team-${team}-score`))
  const log = await matchLogOf(page)
  await expect(scores[0]).toHaveText(String(log.lifelines.A))
  await expect(scores[1]).toHaveText(String(log.lifelines.B))
  // A match is over when one team has no lifelines left. This catches a summary that agrees with
  // its log but belongs to an unfinished match.
  expect(Math.min(log.lifelines.A, log.lifelines.B)).toBe(0)
  // Hidden rows count too, so the list need not be unfolded or scrolled into view.
  await expect(page.getByTestId('ms-hands').getByRole('listitem', { includeHidden: true })).toHaveCount(
    log.hands.length,
  )
  await expect(page.getByTestId('ms-demo-notice')).toHaveCount(0)
}

test.describe('with animations', () => {
  test.use({ contextOptions: { reducedMotion: 'no-preference' } })

  test('a match played with the mouse ends with a correct summary, from which the next one starts', async ({
    page,
  }) => {
    const errors = collectErrors(page)
    await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
    await page.goto('/game')
    const cards = await play(page, 'mouse', isSummaryOpen(page))
    // One card per trick means that the test made every move itself. If a turn had run out and
    // been played for it, its own count would be lower.
    expect(cards).toBe(await tricksOf(page))
    await expectCorrectSummary(page)
    // The summary must be rebuilt from storage after a reload, not from the memory of the finished
    // match.
    await page.reload()
    await expectCorrectSummary(page)
    const entries = () => page.evaluate(() => history.length)
    const before = await entries()
    await page.getByTestId('ms-play-again').click()
    await expect(page.getByTestId('playtable-host')).toBeVisible()
    // The new match has to replace the entry of the summary. If it were added, the length would
    // grow by one with each match.
    expect(await entries(), 'Back does not lead through the summaries of an evening').toBe(before)
    expect(errors).toEqual([])
  })
})

test.describe('on a phone', () => {
  test.use({ hasTouch: true, viewport: { width: 667, height: 375 } })

  test('a practice match played by touch shows tips, pays no coins, and counts only for the number of hands', async ({
    page,
  }) => {
    const errors = collectErrors(page)
    await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
    await page.goto('/game?mode=practice&tier=royal_green')
    // Stops after the first card to look at the hint. The second call continues the same match, so
    // the two counts are added before they are compared with the tricks.
    const firstCards = await play(page, 'touch', (cards) => cards >= 1)
    await expect(page.getByTestId('practice-beginner-hint')).toBeVisible()
    const laterCards = await play(page, 'touch', isSummaryOpen(page))
    expect(firstCards + laterCards).toBe(await tricksOf(page))
    await expectCorrectSummary(page)
    await expect(page.getByTestId('ms-earnings-note')).toContainText('Practice')
    await expect(page.getByTestId('ms-rewarded-section')).toHaveCount(0)
    const storedRecords = await page.evaluate(() =>
      Object.entries(localStorage).filter(([key]) => /career|achiev|history/i.test(key)),
    )
    // The second part of a key such as `velmora304.careerStats` names the record. A stored history
    // or achievement would add another entry and fail the comparison.
    expect(storedRecords.map(([key]) => key.split('.')[1])).toEqual(['careerStats'])
    const { matchesPlayed, matchesWon, handsPlayed } = JSON.parse(storedRecords[0][1])
    expect([matchesPlayed, matchesWon], 'practice gives neither matches nor trophies').toEqual([0, 0])
    expect(handsPlayed, 'its hands count').toBeGreaterThan(0)
    expect(errors).toEqual([])
  })
})

test('a match can be played with the keyboard only', async ({ page }) => {
  await page.addInitScript(returningPlayer, { clockScale: 0.2 })
  await page.goto('/game')
  // The condition accepts six or more, but the result must be exactly six, so playing stops as
  // soon as the condition holds.
  expect(await play(page, 'keyboard', (cards) => cards >= 6)).toBe(6)
})

test('a match without any input ends by itself', async ({ page }) => {
  const errors = collectErrors(page)
  await page.addInitScript(returningPlayer, WITHOUT_INPUT)
  await page.goto('/game?mode=match')
  await expect(page.getByTestId('game-match-mode-badge')).toBeVisible()
  await page.waitForURL('**/match-summary', { timeout: 200_000 })
  await expectCorrectSummary(page)
  expect(errors).toEqual([])
})

test('with the connection lost in the lobby, the first match still leads to its summary and back', async ({ page }) => {
  await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
  // The summary's code is the awaited file, so it is already loaded when the connection is cut.
  // From here on, the test only clicks, because a reload would need the server.
  await openAndLoseConnection(page, '/lobby', /\/MatchSummaryPage-.*js/)
  await page.getByTestId('lobby-mode-casual').click()
  await page.getByTestId('quickplay-tier-picker-confirm').click()
  await play(page, 'mouse', isSummaryOpen(page))
  await expectCorrectSummary(page)
  await page.getByTestId('pps-back').click()
  await expect(page.getByTestId('lobby-mode-casual')).toBeVisible()
})

test('no timer of the match is left after leaving the table', async ({ page }) => {
  // Replaces the timer functions before any code of the page runs, so that no timer escapes the
  // count.
  await page.addInitScript(() => {
    /** Pending timers, and the page on which they were started. */
    const pendingTimers = new Map<unknown, string>()
    Object.assign(window, { pendingTimers })
    for (const [start, stop, isOnce] of [
      ['setTimeout', 'clearTimeout', true],
      ['setInterval', 'clearInterval', false],
    ] as const) {
      // The originals are saved before they are replaced. They must stay bound to the window,
      // since browsers reject these calls on another object.
      const original = { start: window[start].bind(window), stop: window[stop].bind(window) }
      Object.assign(window, {
        [start]: (run: (...given: unknown[]) => void, ms?: number, ...given: unknown[]) => {
          const timer: unknown = original.start(() => {
            // A timeout is gone once it has run, while an interval stays pending until it is
            // cleared.
            if (isOnce) pendingTimers.delete(timer)
            run(...given)
          }, ms)
          // The path at the start decides to whom a timer belongs. One started at `/game` still
          // counts as the match's after the player has returned to the lobby.
          pendingTimers.set(timer, location.pathname)
          return timer
        },
        [stop]: (timer?: number) => {
          pendingTimers.delete(timer)
          original.stop(timer)
        },
      })
    }
  })
  const timersOfMatch = () =>
    page.evaluate(() => {
      const startPages = (Reflect.get(window, 'pendingTimers') as Map<unknown, string>).values()
      return [...startPages].filter((path) => path === '/game').length
    })
  await page.addInitScript(returningPlayer, { clockScale: 0.2 })
  // Starts waiting before the page opens, or a quick response could be missed.
  const backendClient = page.waitForResponse(/backendClient-/)
  await page.goto('/lobby')
  // The backend client loads after the page and starts its own timer, which does not belong to the match.
  await backendClient
  await page.waitForTimeout(3000)
  // With 0, the match is left before the test plays a card; with 3, in the middle of play.
  for (const minCards of [0, 3]) {
    // Opens and leaves the match without a reload, so that the test detects timers that were not cleared.
    await waitForHistory(page)
    await page.evaluate(() => {
      history.pushState(null, '', '/game')
      // `pushState` fires no event by itself, so the application would not notice the new URL
      // without this one.
      dispatchEvent(new PopStateEvent('popstate'))
    })
    await expect(page.locator('[data-card-state]').first()).toBeVisible()
    await play(page, 'mouse', (cards) => cards >= minCards)
    // Between two steps of the match, there is no timer for a moment.
    await expect.poll(timersOfMatch).toBeGreaterThan(0)
    await page.getByTestId('game-premium-exit-pill').click()
    await page.getByTestId('leave-match-leave').click()
    await expect(page).toHaveURL(/\/lobby$/)
    await expect.poll(timersOfMatch, `left after ${minCards} cards`).toBe(0)
  }
})

/**
 * A match won by 4 to 0, ready to be put into storage. The tests override single fields of it.
 */
const EXPECTED_LOG = {
  matchId: 'e6b1d3c4-6b0f-4c57-9a0e-3f5d0a4f7b21',
  mode: 'quick',
  seatNames: { P1: 'You', P2: 'Pavi', P3: 'Sabe', P4: 'Quin' },
  lifelines: { A: 4, B: 0 },
  reward: { mode: 'quickplay', outcome: 'win', matchType: 'completed', handsPlayed: 6 },
  hands: [],
  durationMs: 900_000,
}

test('a signed-in player sees the coins that were paid, once, or the reason why there are none', async ({ page }) => {
  await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
  const { email, userId } = await newAccount(page, 'rewarded')
  await signIn(page, email)
  const open = async (changes: object) => {
    // The changes come last, so they win over both the expected log and the user id.
    const log = JSON.stringify({ ...EXPECTED_LOG, userId, ...changes })
    await page.evaluate((text) => sessionStorage.setItem('velmora304.matchStory.v1', text), log)
    await page.goto('/match-summary')
  }
  // Both rounds use the same match id. The first is paid; the second is recognised as paid
  // already, yet shows the same 150 coins.
  for (const reason of ['GRANTED', 'ALREADY_GRANTED']) {
    await open({})
    await expect(page.getByTestId('scorecard-reward-chip')).toHaveAttribute('data-reason', reason)
    await expect(page.getByTestId('scorecard-reward-coins')).toHaveText('+150')
  }
  await open({ matchId: 'no match id of ours' })
  await expect(page.getByTestId('ms-earnings-note')).toHaveText('This match earned no reward.')
  // With `userId: null`, the match was played before the player signed in.
  await open({ userId: null })
  await expect(page.getByTestId('ms-earnings-note')).toContainText('Your next match earns')
  // The log stays the same, but nobody is signed in any more, so the page offers signing in
  // instead of promising coins for the next match.
  await clearBrowser(page)
  await open({ userId: null })
  await expect(page.getByTestId('ms-earn-signin')).toBeVisible()
})

test('a new level is shown once, and its bonus belongs to the match', async ({ page }) => {
  await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
  await page.goto('/lobby')
  await page.evaluate(() => {
    const end = { outcome: 'loss', eligibleForRewards: true, teamAScore: 0, teamBScore: 3, matchModeKind: 'match' }
    const level = { previousLevel: 4, newLevel: 5, levelUpBonusCoins: 0, outcome: 'loss' }
    const noLevelUpRewards = { levelUpRewards: [], levelUpUnlockedCosmetics: [], levelUpTitleFlairs: [] }
    // The result waits in session storage and the new level in local storage. The summary page has
    // to pick up both.
    sessionStorage.setItem('velmora304.matchsummary.pending.v1', JSON.stringify({ ...end, stagedAtMs: 1 }))
    localStorage.setItem('velmora304.lvlup.pending.v1', JSON.stringify({ ...level, ...noLevelUpRewards }))
  })
  await page.goto('/match-summary')
  await page.getByTestId('level-up-continue').click()
  await expect(page.getByTestId('level-up-overlay')).toHaveCount(0)
  await expect(page.getByTestId('ms-team-b-score')).toHaveText('3')
  await page.getByTestId('lp-next').click()
  await expect(page.getByTestId('ms-rewarded-section')).toHaveAttribute('data-outcome', 'loss')
  await expect(page.getByTestId('ms-ad-loss-consolation')).toHaveText(/Available in the app/)
  await page.reload()
  // Both records were used up by the first visit. After the reload there is no match left to show,
  // so the notice appears in place of the level and the rewards.
  await expect(page.getByTestId('ms-demo-notice')).toBeVisible()
  await expect(page.getByTestId('level-up-overlay').or(page.getByTestId('ms-rewarded-section'))).toHaveCount(0)
})

test('the URL selects a match on the device or an online table', async ({ page }) => {
  await page.addInitScript(returningPlayer, PLAYED_BY_TEST)
  // A room code of two spaces counts as none, and watching without a room does too, so both open a
  // match on the device.
  for (const query of ['?room=%20%20', '?spectator=1']) {
    await page.goto(`/game${query}`)
    await expect(page.getByTestId('playtable-host'), query).toBeVisible()
  }
  await page.goto('/game?room=%20ab12%20')
  // The code ` ab12 ` loses its spaces and is shown in capitals.
  await expect(page.getByText('AB12')).toBeVisible()
  await expect(page.getByTestId('playtable-host')).toHaveCount(0)
})
