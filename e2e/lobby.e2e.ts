/*
 * Checks the lobby from its first static screen to the start of a match, mostly on a phone held
 * sideways. Every test first stores the state of a newcomer or a returning player with an init
 * script, which runs before the page's own code, and then opens the lobby. Tests that hold the
 * application back look at the first screen before anything is rendered into the root element. The
 * others work with the welcome dialogs, the player dock or the table picker.
 */
import { expect } from '@playwright/test'
import { ACCOUNT_STARTER, DAILY_LOGIN_REWARDS } from '../src/economy/catalogues/prices'
import { formatCount } from '../src/shell/texts/numberTexts'
import { delayAppStart } from './delayAppStart'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

test.use({ viewport: { width: 844, height: 390 }, hasTouch: true })

/** A new player, for whom the lobby opens its welcome dialogs. The music is muted, because composing it takes long. */
const newcomerInLobby = () => {
  // These keys mark the onboarding, the consent question and the splash screen as done, so that
  // only the welcome dialogs open.
  localStorage.setItem('velmora304.onboarding.v1', '{"skipped":true}')
  localStorage.setItem('velmora304:consent:v1', '{"version":1,"analytics":false,"marketing":false}')
  localStorage.setItem('velmora304.music.prefs.v1', '{"muted":true,"volume":0.3}')
  sessionStorage.setItem('velmora304.bootSplashShown.v1', '1')
}

test('a new player closes the patch notes, claims the daily bonus, and is at a table two taps later', async ({
  page,
}) => {
  await page.addInitScript(newcomerInLobby)
  await page.goto('/lobby')
  // The patch notes appear first, unless they load too slowly.
  await Promise.all([page.getByTestId('patch-notes-got-it').tap(), page.getByTestId('daily-streak-claim').tap()])
  // Each tap above waits for its own button, so the two can run side by side without fixing which
  // dialog comes first.
  await expect(page.getByTestId('daily-streak-modal')).toHaveCount(0)
  await page.getByTestId('lobby-mode-casual').tap()
  await page.getByTestId('quickplay-tier-picker-confirm').tap()
  // No table was chosen in the picker, so the tier in the URL is the one selected in advance.
  await expect(page).toHaveURL(/\/game\?tier=classic_felt$/)
  await expect(page.locator('[data-card-state]').first()).toBeVisible()
})

test('the prompt to rotate the phone covers the welcome dialogs, which remain open until the phone is rotated', async ({
  page,
}) => {
  await page.addInitScript(newcomerInLobby)
  await page.setViewportSize({ width: 390, height: 844 })
  await page.goto('/lobby')
  const greeting = page.getByTestId(/^(patch-notes-got-it|daily-streak-claim)$/)
  // Only attached, not visible or tappable, because the prompt lies above it. The pattern must
  // match a single button, as the expectation rejects several.
  await expect(greeting).toBeAttached()
  // Taps fail if another element covers the target.
  await page.getByTestId('orientation-gate').tap()
  // Escape must close neither the prompt nor the dialog beneath it. The second tap on the prompt
  // shows that the prompt is still there, and the tap after the rotation that the dialog is.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await page.getByTestId('orientation-gate').tap()
  await page.setViewportSize({ width: 844, height: 390 })
  await greeting.tap()
  await expect(page.getByTestId(/^(patch-notes|daily-streak)-modal$/)).toBeVisible()
})

test('the daily bonus can be claimed in the player dock and appears in the lobby immediately', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  await signIn(page, (await newAccount(page, 'nisha')).email)
  await page.goto('/lobby')
  const pill = page.getByTestId('lobby-topbar-coins-pill')
  await expect(pill).toHaveAttribute('data-bonus-ready', 'true')
  await expect(pill).toHaveAccessibleName(new RegExp(`${formatCount(ACCOUNT_STARTER.coins)} Velmora Coins`))
  await page.getByTestId('lobby-topbar-avatar').tap()
  await page.getByTestId('player-dock-daily-claim').tap()
  await expect(page.getByTestId('player-dock-daily')).toHaveAttribute('data-state', 'claimed')
  // The balance is the starting coins plus the reward of the first day, index 0.
  await expect(page.getByTestId('player-dock-wallet-coins')).toHaveText(
    formatCount(ACCOUNT_STARTER.coins + DAILY_LOGIN_REWARDS[0]),
  )
  await page.getByTestId('player-dock-signout').tap()
  await expect(page.getByTestId('player-dock-panel')).toHaveCount(0)
  await expect(pill).toHaveAttribute('data-guest', 'true')
})

test('the lobby is visible before the application has loaded, and tiles tapped early take effect later', async ({
  page,
}) => {
  await page.addInitScript(returningPlayer)
  for (const [mode, outcome] of [
    ['casual', 'quickplay-tier-picker'],
    ['private', 'private-table-shell'],
  ]) {
    const loadApplication = await delayAppStart(page)
    // Waiting for the load event could block here, since the files of the application are held
    // back until the call below.
    await page.goto('/lobby', { waitUntil: 'commit' })
    await page.locator(`.first-screen [data-mode="${mode}"]`).tap()
    // An empty root proves that the tap reached the static tile and not a rendered lobby.
    expect(await page.locator('#root > *').count()).toBe(0)
    loadApplication()
    await expect(page.getByTestId(outcome)).toBeVisible()
    await expect(page.locator('.first-screen')).toHaveCount(0)
  }
})

test.describe('on a device that allows animations', () => {
  // If the browser itself asked for reduced motion, the test could pass even if the player's own
  // setting were ignored.
  test.use({ contextOptions: { reducedMotion: 'no-preference' } })

  test('the lobby has no animations if the player has disabled them', async ({ page }) => {
    await page.addInitScript(returningPlayer)
    await page.addInitScript(() => localStorage.setItem('velmora304.motion.v1', '{"reduced":true}'))
    const loadApplication = await delayAppStart(page)
    await page.goto('/lobby', { waitUntil: 'commit' })
    const firstScreen = page.locator('.first-screen')
    await expect(firstScreen.locator('.mode-tile').first()).toBeVisible()
    // With `subtree`, running transitions and animations of all descendants count as well, not
    // just those of the screen itself.
    expect(await firstScreen.evaluate((screen) => screen.getAnimations({ subtree: true }).length)).toBe(0)
    loadApplication()
  })
})

test('double clicks select a table and start the match only once, and Back leads to the lobby', async ({ page }) => {
  await page.addInitScript(returningPlayer)
  // At this size, the second click of a double click lands outside the dialog that the first click has opened.
  await page.setViewportSize({ width: 1280, height: 720 })
  await page.goto('/lobby')
  await page.getByTestId('lobby-mode-casual-cta').dblclick({ delay: 40 })
  await page.getByTestId('quickplay-tier-picker-confirm').dblclick()
  await expect(page.locator('[data-card-state]').first()).toBeVisible()
  // Back does not leave the table at once but asks first. After a single start, one confirmation
  // is enough to reach the lobby.
  await page.goBack()
  await page.getByTestId('leave-match-leave').click()
  await expect(page).toHaveURL(/\/lobby$/)
})
