/*
 * Two separate browser contexts stand in for two devices, and the test follows where guest
 * progress goes as accounts are created, left and entered again. Each guest first builds up
 * progress through the real settings, deck and card back pages. Every later step signs in or out
 * on one device and then reads the coins, deck and card back from the pages. What a context stores
 * carries over from step to step, so the steps depend on each other and cannot be reordered.
 */
import { type Browser, expect, type Page } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { lastMessage, publicName, uniqueEmail } from './signIn'
import { test } from './test'

/**
 * A new context has its own cookies and localStorage, so pages from two calls share nothing in the
 * browser. The script is registered before the first navigation and runs again on each page load.
 */
async function openDevice(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext()).newPage()
  await page.addInitScript(returningPlayer)
  return page
}

/** Plays as a guest who has chosen a name, bought a deck and equipped a free card back. */
async function playAsGuest(page: Page, name: string, deck: string, cardBack: string) {
  await page.goto('/settings')
  await page.getByTestId('settings-hub-card-account').click()
  await page.getByTestId('settings-display-name-control').fill(name)
  await page.getByTestId('settings-display-name-control').press('Enter')
  // The note confirms the save before the next goto unloads the page, which could otherwise cut
  // the save short.
  await expect(page.getByTestId('settings-display-name-note')).toHaveText('Saved ✓')
  await page.goto('/decks')
  await page.getByTestId(`deck-unlock-${deck}`).click()
  await expect(page.getByTestId(`deck-equipped-${deck}`)).toBeVisible()
  await page.goto('/card-backs')
  await page.getByTestId(`card-back-tile-${cardBack}`).click()
  await page.getByTestId('card-back-equip').click()
  await expect(page.getByTestId('card-back-equipped')).toBeVisible()
}

/**
 * The coins are the text on the page, including the thousands separator, as in '3,000'.
 */
type VisibleItems = { coins: string; deck: string; back: string }

async function expectItems(page: Page, { coins, deck, back }: VisibleItems) {
  await page.goto('/card-backs')
  await expect(page.getByTestId('card-back-coin-balance')).toContainText(coins)
  // The account's card backs may load after the coins.
  await page.waitForLoadState('networkidle')
  await expect(page.locator(`[data-testid="card-back-tile-${back}"]`)).toHaveAttribute('data-equipped', 'true')
  await page.goto('/decks')
  await expect(page.getByTestId(`deck-equipped-${deck}`)).toBeVisible()
}

async function signInByPhone(page: Page, phone: string) {
  await page.goto('/signin/phone')
  await page.getByTestId('phone-signin-phone').fill(phone)
  await page.getByTestId('phone-signin-request').click()
  await expect(page.getByTestId('phone-signin-code')).toBeVisible()
  // A code exists only after the request, so the field for it is awaited before the message is
  // read.
  await page.getByTestId('phone-signin-code').fill((await lastMessage(page.request, phone)).code)
  await page.getByTestId('phone-signin-verify').click()
  await expect(page).toHaveURL(/\/lobby$/)
}

async function signInByGoogle(page: Page, email: string) {
  await page.goto('/signin')
  await page.getByTestId('signin-provider-google').click()
  await page.getByLabel('Name').fill('Benjamin Fernando')
  await page.getByLabel('E-mail').fill(email)
  await page.getByRole('button', { name: 'Continue' }).click()
  await expect(page).toHaveURL(/\/lobby$/)
  // The page removes the sign-in code from the URL before the player is signed in.
  await page.waitForFunction(() => Object.keys(localStorage).some((key) => key.endsWith('-auth-token')))
}

async function signOut(page: Page) {
  await page.goto('/profile')
  await page.getByTestId('profile-section-card-identity').click()
  await page.getByTestId('profile-sign-out').click()
  await expect(page.getByTestId('profile-guest-badge')).toBeVisible()
}

test('a new account takes over the progress of the guest on its device, but not of guests on other devices', async ({
  browser,
}) => {
  const phone = await openDevice(browser)
  const laptop = await openDevice(browser)
  await playAsGuest(phone, 'Ana of Galle', 'ruby_rose_gold', 'back_emerald')
  await playAsGuest(laptop, 'Ben the Bold', 'midnight_indigo', 'back_onyx_platinum')
  // The account shows 3,000 coins whatever the guest has spent. The guest on the laptop still has
  // 500 coins after buying the deck.
  const ana = { coins: '3,000', deck: 'ruby_rose_gold', back: 'back_emerald' }
  const guestBen = { coins: '500', deck: 'midnight_indigo', back: 'back_onyx_platinum' }

  // Math.random() gives text such as '0.1234567890'. slice(2, 10) drops '0.' and keeps '12345678',
  // so each run signs up with a new number.
  const number = `+9198${String(Math.random()).slice(2, 10)}`
  await signInByPhone(phone, number)
  await expectItems(phone, ana)
  await signInByPhone(laptop, number)
  // The account stores the guest's card back, but not the deck that the guest has bought on the phone. The laptop
  // therefore shows the standard deck.
  await expectItems(laptop, { ...ana, deck: 'emerald_gold' })
  // The phone's guest created this account, so the laptop's guest must reappear unchanged after
  // signing out.
  await signOut(laptop)
  await expectItems(laptop, guestBen)

  const email = uniqueEmail('ben')
  await signInByGoogle(laptop, email)
  await expectItems(laptop, { ...guestBen, coins: '3,000' })
  expect([await publicName(phone), await publicName(laptop)]).toEqual(['Ana of Galle', 'Ben the Bold'])
  await signOut(phone)
  // The account has taken over Ana's progress, so the phone now shows a fresh guest with the
  // standard items.
  await expectItems(phone, { coins: '2,000', deck: 'emerald_gold', back: 'back_classic' })
  await signInByGoogle(phone, email)
  // This account already exists, and its deck was bought on the laptop. The phone therefore shows
  // Ben's card back, but the standard deck.
  await expectItems(phone, { coins: '3,000', deck: 'emerald_gold', back: guestBen.back })
  await signOut(phone)
  await signInByPhone(phone, number)
  // Ana's deck was bought on this device, so it is equipped again, unlike on the laptop.
  await expectItems(phone, ana)
})
