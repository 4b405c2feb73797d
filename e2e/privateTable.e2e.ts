/*
 * Four separate browser contexts stand for four friends who meet in a waiting room, mark
 * themselves ready and start a match together. The host signs in and creates the table, and the
 * guests join with the code from its address. One guest's line is cut in the waiting room and
 * restored before the players get ready.
 */
import { type Browser, expect, type Page, type WebSocketRoute } from '@playwright/test'
import { returningPlayer } from './returningPlayer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

async function openLobbyAs(browser: Browser): Promise<Page> {
  const page = await (await browser.newContext({ viewport: { width: 844, height: 390 } })).newPage()
  await page.addInitScript(returningPlayer, undefined)
  return page
}

test('four friends join a table by invitation and start a match, although one of them is disconnected in between', async ({
  browser,
}) => {
  const [host, ...guests] = await Promise.all([1, 2, 3, 4].map(() => openLobbyAs(browser)))
  // The second guest is the one who loses the connection. Guests join one after the other, which
  // is why the host later looks for this one at seat P3.
  const [, disconnectedGuest, stranger] = guests
  let sockets: WebSocketRoute[] = []
  let isLineCut = false
  await disconnectedGuest.routeWebSocket(/\/ws$/, (webSocket) => {
    // While the line is cut, each new attempt to connect is closed at once. Otherwise the page
    // could reconnect before the host sees the guest as away.
    if (isLineCut) void webSocket.close()
    else sockets = [webSocket, webSocket.connectToServer()]
  })
  const ready = (page: Page) => page.getByTestId('private-room-ready-toggle')

  await signIn(host, (await newAccount(host, 'host')).email)
  await host.goto('/private-table')
  await host.getByTestId('private-table-create-action').click()
  await expect(host).toHaveURL(/\/private-room\/\w{6}$/)
  const code = host.url().slice(-6)

  for (const page of guests) {
    // One guest opens the URL of the host's waiting room instead of the invitation link.
    await page.goto(page === stranger ? `/private-room/${code}` : `/private-table?join=${code}`)
    if (page === stranger) await page.getByTestId('private-room-fresh-join-action').click()
    await expect(ready(page)).toBeEnabled()
  }
  isLineCut = true
  // The flag is set before the sockets close, so that even an immediate attempt to reconnect is
  // refused.
  for (const end of sockets) await end.close()
  await expect(host.getByTestId('private-room-seat-P3-away-tag')).toBeVisible()
  await expect(ready(disconnectedGuest)).toBeDisabled()
  isLineCut = false

  for (const page of [host, ...guests]) {
    await ready(page).click()
    // The changed label shows that the page has taken in the player's choice, so the host does not
    // press start too early.
    await expect(ready(page)).toHaveText('Mark not ready')
  }
  await host.getByTestId('private-room-start-match').click()
  for (const page of [host, ...guests]) {
    await expect(page).toHaveURL(`/game?room=${code}`)
    await expect(page.locator('[data-card-state]')).toHaveCount(4)
  }
  for (const page of [host, ...guests]) await page.context().close()
})
