/*
 * Drives the profile page, and the profiles behind the seats of a game, for guests and newly
 * created accounts. Each test starts as a returning player. Sections open from cards on the
 * overview, so a test goes back or loads the page again before it opens the next one. Storage is
 * read without retrying, so the tests first wait for visible text that shows the page has caught
 * up.
 */
import { expect, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

// The script runs again on every load of `page`, reloads included, but writes only its own keys,
// so other data that a test stores survives. Tabs that a test opens itself do not get it.
test.beforeEach(({ page }) => page.addInitScript(returningPlayer))

const open = (page: Page, section: string) => page.getByTestId(`profile-section-card-${section}`).click()
/**
 * sessionStorage belongs to a single tab, so the result depends on which page is passed.
 */
const storedTexts = (page: Page) => page.evaluate(() => JSON.stringify([{ ...localStorage }, { ...sessionStorage }]))

test('the profile shows the signed-in player, and signing out removes all of the player’s data from the device', async ({
  page,
}) => {
  const { email, userId } = await newAccount(page, 'nimali')
  await signIn(page, email)
  await page.goto('/profile')
  await expect(page.getByTestId('player-identity-hero-name')).toHaveText('Nimali')
  await open(page, 'identity')
  await expect(page.getByTestId('profile-account-masked-email')).toHaveText('n•••@example.com')
  await expect(page.getByTestId('profile-handle')).toHaveText('@nimali')
  await page.getByTestId('profile-detail-back').click()
  await open(page, 'stats')
  await expect(page.getByTestId('wallet-card-durability')).toHaveText('Wallet saved to your account')
  // Proves that the id is stored at all. Otherwise the checks after signing out could pass without
  // anything having been removed.
  expect(await storedTexts(page)).toContain(userId)

  // The same player has just finished a match in another tab.
  const tab = await page.context().newPage()
  await tab.goto('/profile')
  await expect(tab.getByTestId('player-identity-hero-name')).toHaveText('Nimali')
  // The other tab cannot reach this sessionStorage, so this tab has to clear it itself when the
  // player signs out there. The function runs in the browser, so it gets the id as an argument.
  await tab.evaluate((userId) => sessionStorage.setItem('velmora304.matchStory.v1', JSON.stringify({ userId })), userId)

  await page.getByTestId('profile-detail-back').click()
  await open(page, 'identity')
  await page.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
  await expect(page.getByTestId('profile-account-strip')).toHaveCount(0)
  // Nothing reloads or touches this tab. The guest name shows that it has noticed the sign-out, so
  // its storage can be read next.
  await expect(tab.getByTestId('player-identity-hero-name')).toHaveText(/^Guest \d{4}$/)
  expect(await storedTexts(tab)).not.toContain(userId)
  await page.reload()
  await expect(page.getByTestId('player-identity-hero-name')).toHaveText(/^Guest \d{4}$/)
  const remainingTexts = await storedTexts(page)
  expect(remainingTexts).not.toContain(email)
  expect(remainingTexts).not.toContain(userId)
})

test('the profile shows the statistics of the matches, and its goals and sections can be used by touch', async ({
  page,
}) => {
  await page.setViewportSize({ width: 844, height: 390 })
  await page.goto('/profile')
  await open(page, 'matches')
  await expect(page.getByTestId('profile-match-ghost-1')).toBeVisible()
  await expect(page.getByTestId('profile-guest-sync-note')).toBeVisible()

  await page.evaluate(() => {
    // Ending now gives “Just now” in the list, and three wins in four matches give the win rate of
    // 75%.
    const match = { endedAt: new Date().toISOString(), outcome: 'won', myLives: 7, opLives: 0, mode: 'private' }
    const stats = { matchesPlayed: 4, matchesWon: 3, handsPlayed: 30, tricksWon: 70 }
    localStorage.setItem('velmora304.careerStats.v1', JSON.stringify(stats))
    localStorage.setItem('velmora304.matchHistory.v1', JSON.stringify({ items: [{ id: 'm', ...match }] }))
  })
  await page.reload()
  await expect(page.getByTestId('player-identity-hero')).toHaveAttribute('aria-label', /Apprentice, level 1$/)
  await open(page, 'stats')
  await expect(page.getByTestId('profile-stats-panel')).toContainText('Win rate75%')
  await page.goBack()
  await expect(page.getByTestId('player-identity-hero'), 'back leads to the overview').toBeVisible()
  await open(page, 'matches')
  await expect(page.getByTestId('profile-match-0')).toContainText('7 · 0PrivateJust now', { ignoreCase: true })
  await page.getByTestId('profile-detail-back').click()
  await open(page, 'achievements')
  await expect(page.getByTestId('profile-career-and-trophies')).toContainText('of 4 played')
  await page.getByTestId('pps-back').click()
  await expect(page).toHaveURL(/\/lobby$/)
})

test('a new rank is shown once, and only after the level has loaded', async ({ page }) => {
  const { email } = await newAccount(page, 'ravi')
  await signIn(page, email)
  let xp = 1900
  let sendWalletResponse = () => {}
  // Already resolved, so the first visit gets its wallet without delay. The handler reads this
  // variable and `xp` anew for each request, so the test can change both between loads.
  let responseAllowed = Promise.resolve()
  await page.route('**/rpc/init_signed_in_wallet_v1*', async (route) => {
    await responseAllowed
    const response = await route.fetch()
    const answer = await response.json()
    const row = Array.isArray(answer) ? answer[0] : answer
    await route.fulfill({ response, json: { ...row, xp_total: xp } })
  })
  const promotion = page.getByTestId('tier-promotion-cinematic')

  await page.goto('/profile')
  await open(page, 'invite')
  // The old rank must be stored before the XP rises, or the next load would have no lower rank to
  // compare with.
  await expect.poll(() => page.evaluate(() => localStorage.getItem('velmora304.lastSeenTier.v1'))).toBe('apprentice')
  xp = 5600
  // Must be replaced before the reload, so that the next wallet request waits. The promise sets
  // `sendWalletResponse` at once, so the call below releases that request.
  responseAllowed = new Promise((resolve) => (sendWalletResponse = resolve))
  await page.reload()
  await open(page, 'stats')
  await expect(page.getByTestId('profile-stats-placeholder')).toContainText('Lv. —')
  await expect(promotion).toHaveCount(0)
  sendWalletResponse()
  await expect(promotion).toHaveAttribute('data-tier-to', 'master')
  await page.getByTestId('tier-promotion-continue').click()
  await page.reload()
  await open(page, 'stats')
  // Waits until the level has loaded, because a missing promotion proves nothing before that.
  await expect(page.getByTestId('player-tier-banner-name')).toHaveText('Master')
  await expect(promotion).toHaveCount(0)
})

test('a tap on a seat shows the player’s profile', async ({ page }) => {
  const { email } = await newAccount(page, 'suren')
  await signIn(page, email)
  await page.goto('/game')
  await page.getByTestId('player-seat-P2-avatar-tap').click()
  await expect(page.getByTestId('player-profile-peek-body-bot')).toContainText('-tier AI seat')
  await page.keyboard.press('Escape')
  await expect(page.getByTestId('player-profile-peek-sheet')).toHaveCount(0)
  await page.getByTestId('player-seat-P1-avatar-tap').click()
  await expect(page.getByTestId('player-profile-peek-level')).toHaveText('Lv 1')
  // A click goes to the centre by default, where the sheet can cover the backdrop, so this one
  // aims at the corner.
  await page.getByTestId('player-profile-peek-backdrop').click({ position: { x: 8, y: 8 } })
  await expect(page.getByTestId('player-profile-peek-sheet')).toHaveCount(0)
})
