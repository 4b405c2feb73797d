/*
 * Follows a player's coins through gifts, purchases, sign-ups and changes of player, and expects
 * the same balance on every page that is listed here. The expected amounts are calculated from the
 * app's own catalogues, so a new price needs no change in the tests. The helpers act on the page
 * like a player and wait for the visible result, so that the next balance is not read too early.
 */
import { expect, type Page } from '@playwright/test'
import { findCosmetic } from '../src/economy/catalogues/cosmetics'
import { DECK_CATALOG } from '../src/economy/catalogues/deckCatalogue'
import {
  ACCOUNT_STARTER,
  DAILY_LOGIN_REWARDS,
  GUEST_STARTER_COINS,
  STARTER_BUNDLE_COINS,
} from '../src/economy/catalogues/prices'
import { navigateInApp } from './navigateInApp'
import { returningPlayer } from './returningPlayer'
import { answerNameQuestion, enter, signInByForm, uniqueEmail } from './signIn'
import { test } from './test'

const PASSWORD = 'a good secret'

/** Every page that shows the player's coins, with the element's test id. */
const COIN_DISPLAYS: readonly [address: string, testId: string][] = [
  ['/decks', 'decks-coin-balance'],
  ['/card-backs', 'card-back-coin-balance'],
  ['/progression', 'progression-hub-card-coins-value'],
  ['/store', 'store-entries-available'],
]

/**
 * Has the same form as `navigateInApp`, so `expectCoins` can take either. A full load shows what
 * was stored, and moving within the app shows what the running app holds.
 */
const load = (page: Page, url: string) => page.goto(url)

/** Expects the same number of coins on every page. `open` opens all pages after the lobby. */
async function expectCoins(page: Page, coins: number, step: string, open: typeof load | typeof navigateInApp) {
  const value = coins.toLocaleString('en-US')
  // Finds the amount only as a whole number. For 500, the text `500 coins` fits, but `1,500` and
  // `5000` do not, because a digit or comma next to the amount is refused.
  const exactly = new RegExp(`(^|[^\\d,])${value}([^\\d,]|$)`)
  await test.step(`${step}: ${value}`, async () => {
    await page.goto('/lobby')
    await expect(page.getByTestId('lobby-topbar-coins-pill')).toHaveAccessibleName(exactly)
    for (const [url, testId] of COIN_DISPLAYS) {
      await open(page, url)
      await expect(page.getByTestId(testId), url).toHaveText(exactly)
    }
    await open(page, '/profile')
    await page.getByTestId('profile-section-card-stats').click()
    await expect(page.getByTestId('wallet-card-coins')).toHaveText(value)
    await expect(page.getByTestId('wallet-card-trophies')).toHaveCount(0)
  })
}

async function buyDeck(page: Page, id: string) {
  await navigateInApp(page, '/decks')
  // There is no separate step for equipping: the deck is expected to be in use right after it is
  // unlocked.
  await page.getByTestId(`deck-unlock-${id}`).click()
  await expect(page.getByTestId(`deck-equipped-${id}`)).toBeVisible()
}

async function buyCardBack(page: Page, id: string) {
  await navigateInApp(page, '/card-backs')
  await page.getByTestId(`card-back-tile-${id}`).click()
  await page.getByTestId('card-back-unlock').click()
  await expect(page.getByTestId('card-back-equipped')).toBeVisible()
}

/**
 * Checks only the ids that are passed, so a caller can leave out items on which it expects
 * nothing.
 */
async function expectOwnedItem(
  page: Page,
  decks: Readonly<Record<string, boolean>>,
  backs: Readonly<Record<string, boolean>>,
) {
  await navigateInApp(page, '/decks')
  for (const [id, isOwned] of Object.entries(decks))
    await expect(page.getByTestId(`deck-card-${id}`)).toHaveAttribute('data-owned', String(isOwned))
  await navigateInApp(page, '/card-backs')
  for (const [id, isOwned] of Object.entries(backs))
    await expect(page.getByTestId(`card-back-tile-${id}`)).toHaveAttribute('data-owned', String(isOwned))
}

async function signUp(page: Page, email: string) {
  await page.goto('/signin')
  await page.getByRole('button', { name: 'Create an account' }).click()
  await enter(page, email, PASSWORD)
  await expect(page).toHaveURL(/\/lobby$/)
  await answerNameQuestion(page, 'Ana')
}

async function signOut(page: Page) {
  await navigateInApp(page, '/profile')
  await page.getByTestId('profile-section-card-identity').click()
  await page.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
}

const [FIRST_DAY] = DAILY_LOGIN_REWARDS
/**
 * An unknown id counts as free, as does an item without a price. A misspelt id therefore shows up
 * as a wrong balance.
 */
const priceOfDeck = (deck: string) => DECK_CATALOG.find(({ id }) => id === deck)?.unlockCoins ?? 0
const priceOfBack = (cardBackId: string) => findCosmetic(cardBackId)?.unlockCost ?? 0

const STARTER_COINS = ACCOUNT_STARTER.coins + STARTER_BUNDLE_COINS
/**
 * `ruby_rose_gold` is not subtracted, because in both tests it is bought as a guest, before the
 * account exists. `FIRST_DAY` is the bonus claimed with the account.
 */
const COINS_LEFT = STARTER_COINS + FIRST_DAY - priceOfDeck('jade_pavilion') - priceOfBack('back_royal')

async function takeStarterBundle(page: Page) {
  await page.goto('/onboarding?replay=1&step=complete')
  await page.getByTestId('onboarding-next').click()
  await expect(page).toHaveURL(/\/lobby$/)
}

async function claimInDock(page: Page) {
  await page.goto('/lobby')
  await page.getByTestId('lobby-topbar-avatar').click()
  await page.getByTestId('player-dock-daily-claim').click()
  await expect(page.getByTestId('player-dock-daily')).toHaveAttribute('data-state', 'claimed')
}

// Covers only the page that the test receives. A page in another browser context needs the script
// added separately.
test.beforeEach(({ page }) => page.addInitScript(returningPlayer))

test('every page shows the same number of coins, from the first visit to purchases with an account', async ({
  page,
}) => {
  await expectCoins(page, GUEST_STARTER_COINS, 'a guest', load)
  await takeStarterBundle(page)
  await expectCoins(page, GUEST_STARTER_COINS + STARTER_BUNDLE_COINS, 'with the starter bundle', navigateInApp)
  await page.goto('/progression?focus=daily')
  await page.getByTestId('progression-daily-claim').click()
  await buyDeck(page, 'ruby_rose_gold')
  // An example with made-up numbers: 100 coins at the start, 50 from the bundle, 10 for the first
  // day and a deck for 60 leave 100.
  const remainingCoins = GUEST_STARTER_COINS + STARTER_BUNDLE_COINS + FIRST_DAY - priceOfDeck('ruby_rose_gold')
  await expectCoins(page, remainingCoins, 'after a reward and a deck', navigateInApp)

  await signUp(page, uniqueEmail('ana'))
  // The balance starts afresh with the account: neither the guest's daily bonus nor the price of
  // the guest's deck is part of it. The daily bonus can be claimed again.
  await expectCoins(page, STARTER_COINS, 'an account with its own gifts', navigateInApp)
  await claimInDock(page)
  await expectCoins(page, STARTER_COINS + FIRST_DAY, 'after the daily bonus', navigateInApp)
  await buyDeck(page, 'jade_pavilion')
  await buyCardBack(page, 'back_royal')
  await expectCoins(page, COINS_LEFT, 'after a deck and a card back', load)
  // The deck bought as a guest still belongs to the player after signing up, although the coins
  // were counted anew.
  await expectOwnedItem(page, { ruby_rose_gold: true, jade_pavilion: true }, { back_royal: true })
})

test('every page shows the coins of the current player, on a second device and after another player signs in', async ({
  page,
  browser,
}) => {
  await takeStarterBundle(page)
  await buyDeck(page, 'ruby_rose_gold')
  const ana = uniqueEmail('ana')
  await signUp(page, ana)
  await claimInDock(page)
  await buyDeck(page, 'jade_pavilion')
  await buyCardBack(page, 'back_royal')

  const second = await (await browser.newContext()).newPage()
  await second.addInitScript(returningPlayer)
  await signInByForm(second, ana)
  await expectCoins(second, COINS_LEFT, 'on a second device', navigateInApp)
  // Asks only for the items bought with the account. The guest's deck is left out on this device.
  await expectOwnedItem(second, { jade_pavilion: true }, { back_royal: true })
  await second.close()

  await signOut(page)
  await expectCoins(page, GUEST_STARTER_COINS, 'the next guest', navigateInApp)
  // `as const` keeps this a pair, so that it can be spread into the two parameters after `page`.
  const noOwnedItems = [{ ruby_rose_gold: false, jade_pavilion: false }, { back_royal: false }] as const
  await expectOwnedItem(page, ...noOwnedItems)
  await signUp(page, uniqueEmail('ben'))
  // This player has not taken the starter bundle, so the account has only its own coins. Nothing
  // may be left over from the player before.
  await expectCoins(page, ACCOUNT_STARTER.coins, 'somebody else’s account', navigateInApp)
  await expectOwnedItem(page, ...noOwnedItems)

  await signOut(page)
  await signInByForm(page, ana)
  await expectCoins(page, COINS_LEFT, 'back again', navigateInApp)
  // Signing in again brings back everything on the first device, including the deck that was
  // bought before the account existed.
  await expectOwnedItem(page, { ruby_rose_gold: true, jade_pavilion: true }, { back_royal: true })
})
