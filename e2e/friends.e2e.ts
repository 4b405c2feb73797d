import { type Browser, expect, type Page, type WebSocketRoute } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn, signUpByForm, uniqueEmail } from './signIn'
import { test } from './test'

async function openPlayer(browser: Browser, name: string) {
  const page = await (await browser.newContext()).newPage()
  const liveConnections: WebSocketRoute[] = []
  await page.routeWebSocket(/realtime/, (connection) => {
    connection.connectToServer()
    liveConnections.push(connection)
  })
  await page.addInitScript(returningPlayer)
  const { email } = await newAccount(page, name)
  await signIn(page, email)
  await page.goto('/friends')
  await expect(page.getByTestId('friends-empty-friends')).toBeVisible()
  return { page, email, liveConnections }
}

/** Tells the page that the player has switched to another tab. The browser of the tests shows all pages. */
const hidePage = (page: Page) =>
  page.evaluate(() => {
    Object.defineProperty(document, 'visibilityState', { value: 'hidden' })
    document.dispatchEvent(new Event('visibilitychange', { bubbles: true }))
  })

test('two players become friends, see each other’s online status, meet at a table, and end the friendship', async ({
  browser,
}) => {
  // The name is unique, because the search has to find one player only, also when the test is repeated.
  const bobsName = `Bobo${Math.random().toString(36).slice(2, 8)}`
  const [{ page: ann }, { page: bob, email, liveConnections }] = await Promise.all([
    openPlayer(browser, 'annushka'),
    openPlayer(browser, bobsName),
  ])
  await ann.getByTestId('friends-tab-invite').click()
  await ann.getByTestId('friends-search-input').fill(bobsName.toLowerCase())
  await ann.getByRole('button', { name: 'Add' }).click()
  await expect(ann.getByRole('button', { name: 'Sent' })).toBeVisible()

  const requests = bob.getByTestId('friends-tab-requests')
  await expect(requests).toHaveText('Requests1')
  await requests.click()
  await bob.getByRole('button', { name: 'Accept' }).click()
  await ann.getByTestId('friends-tab-friends').click()
  const presence = ann.getByTestId('friend-presence-pill')
  await expect(ann.getByTestId('friends-list-friends')).toContainText(bobsName)
  await expect(presence).toHaveText('Online')

  // A player who is in another tab reconnects after a change of network.
  await hidePage(bob)
  await expect(presence).toHaveText('Away')
  await liveConnections.at(-1)?.close()
  await expect(presence).toHaveText('Offline')
  await expect(presence).toHaveText('Away')

  await bob.goto('/game')
  await expect(presence).toHaveText('In Game')
  await expect(ann.getByRole('button', { name: 'Invite' }).last()).toBeDisabled()
  await bob.goto('/private-table')
  await expect(presence).toHaveText('Getting Ready')

  // Both invite each other. When Bob accepts, Ann can no longer accept his invitation, because his table closes.
  await bob.goto('/friends')
  for (const player of [ann, bob]) await player.getByTestId(/^friend-invite-btn:/).click()
  await expect(ann.getByTestId('friend-invite-toast')).toBeVisible()
  await expect(ann).toHaveURL(/\/private-room\//)
  await bob.getByTestId('friend-invite-toast-accept').click()
  await expect(bob).toHaveURL(ann.url())
  await expect(ann.getByTestId('friend-invite-toast')).toHaveCount(0)

  await Promise.all([ann.goto('/friends'), bob.goto('/profile')])
  await expect(presence).toHaveText('Online')
  await bob.getByTestId('profile-section-card-identity').click()
  await bob.getByTestId('profile-sign-out').click()
  await expect(presence).toHaveText('Offline')
  await signIn(bob, email)
  await bob.goto('/friends')
  await expect(bob.getByTestId('friends-list-friends')).toContainText('Annushka')
  await ann.getByRole('button', { name: 'Remove' }).click()
  await expect(ann.getByTestId('friends-empty-friends')).toBeVisible()
  await expect(bob.getByTestId('friends-empty-friends')).toBeVisible()
})

test('both friends are rewarded if the invited one continues in another browser before signing up', async ({
  browser,
}) => {
  const openBrowser = async () => (await browser.newContext({ permissions: ['clipboard-read'] })).newPage()
  const { page: host } = await openPlayer(browser, 'host')
  await host.getByTestId('friends-tab-invite').click()
  await host.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await host.setViewportSize({ width: 568, height: 320 })
  await expect(host.getByTestId('friends-referral-code-copy')).toBeInViewport({ ratio: 1 })
  await host.getByTestId('friends-referral-code-copy').click()
  const link = await host.evaluate(() => navigator.clipboard.readText())

  const messenger = await openBrowser()
  await messenger.addInitScript(returningPlayer)
  await messenger.goto(link)
  await messenger.getByTestId('landing-play-free-hero').click()
  await messenger.getByTestId('play-as-guest').click()
  await expect(messenger).toHaveURL(/\/lobby\?ref=/)

  const guest = await openBrowser()
  await guest.addInitScript(returningPlayer)
  await guest.goto(messenger.url())
  await expect(guest.getByTestId('lobby-topbar-avatar')).toBeVisible()
  await signUpByForm(guest, uniqueEmail('invited'))
  await expect(async () => {
    await host.reload()
    await host.getByTestId('friends-tab-invite').click()
    await expect(host.getByTestId('friends-referral-stats')).toContainText('1 friend joined', { timeout: 10_000 })
  }).toPass()
})
