import { type Browser, expect, type Page } from '@playwright/test'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { startSeparateServer } from './separateServer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

const PHONE = { width: 844, height: 390 }

async function openDevice(browser: Browser, baseURL: string): Promise<Page> {
  const page = await (await browser.newContext({ baseURL, viewport: PHONE })).newPage()
  await page.addInitScript(returningPlayer, undefined)
  return page
}

/**
 * Simulates a phone that falls asleep. The page closes its connection before the network is cut, because Chromium's
 * offline mode would hold back the close frame but keep answering the server's pings.
 */
async function fallAsleep(page: Page): Promise<void> {
  await page.evaluate(() => window.dispatchEvent(new Event('offline')))
  await page.context().setOffline(true)
}
const wakeUp = (page: Page) => page.context().setOffline(false)

test('four friends play two matches although phones sleep in between and players change tabs and devices', async ({
  browser,
}) => {
  const server = await startSeparateServer({
    GAME_MATCH_SCALE: '0.02',
    GAME_MATCH_BEGIN: JSON.stringify(LAST_HAND_SETTINGS),
  })
  const join = async (name: string) => {
    const page = await openDevice(browser, server.url)
    const { email } = await newAccount(page, name)
    await signIn(page, email)
    return { page, email }
  }
  const [host, sleeper, mover, tabber] = await Promise.all(['host', 'sleeper', 'mover', 'tabber'].map(join))
  const friends = [host, sleeper, mover, tabber]
  await host.page.goto('/private-table')
  await host.page.getByTestId('private-table-create-action').click()
  await expect(host.page).toHaveURL(/\/private-room\/\w{6}$/)
  const firstRoomCode = host.page.url().slice(-6)
  // The players join one after the other, because seats are given in the order of arrival.
  for (const { page } of [sleeper, mover, tabber]) {
    await page.goto(`/private-table?join=${firstRoomCode}`)
    await expect(page).toHaveURL(/\/private-room\/\w{6}$/)
  }
  for (const { page } of friends) await page.getByTestId('private-room-ready-toggle').click()
  await host.page.getByTestId('private-room-start-match').click()
  const expectResult = (page: Page) =>
    expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 90_000 })
  for (const { page } of friends) await expectResult(page)

  await fallAsleep(sleeper.page)
  await expect(host.page.getByTestId('rematch-seat-P2')).toContainText('away')
  await host.page.getByTestId('result-chat').click()
  await host.page.getByTestId('private-chat-input').fill('Tea first?')
  await host.page.getByTestId('private-chat-input').press('Enter')
  mover.page = await openDevice(browser, server.url)
  await signIn(mover.page, mover.email)
  await mover.page.goto(`/private-table?join=${firstRoomCode}`)
  const tab = await tabber.page.context().newPage()
  await tab.goto(`/game?room=${firstRoomCode}`)
  tabber.page = tab
  await wakeUp(sleeper.page)
  for (const { page } of [sleeper, mover, tabber]) {
    await expect(page.getByTestId('result-words')).toContainText('Tea first?')
  }

  await sleeper.page.getByTestId('rematch-modal-confirm').click()
  await expect(host.page.getByTestId('rematch-seat-P2')).toHaveAttribute('data-vote', 'confirmed')
  await fallAsleep(sleeper.page)
  for (const { page } of [mover, tabber, host]) await page.getByTestId('rematch-modal-confirm').click()
  await expect(mover.page.getByTestId('private-room-non-host-wait')).toContainText('begins by itself')
  await wakeUp(sleeper.page)
  for (const { page } of friends) {
    await expect(page).toHaveURL((url) => url.pathname === '/game' && url.searchParams.get('room') !== firstRoomCode)
  }
  const secondRoomCode = new URL(host.page.url()).searchParams.get('room')
  for (const { page } of friends) await expectResult(page)

  const headers = { apikey: server.serviceKey, authorization: `Bearer ${server.serviceKey}` }
  const entries = `/backend/rest/v1/wallet_ledger?ref=in.(${firstRoomCode},${secondRoomCode})&currency=eq.coins&select=reason_code`
  const reasons = async (): Promise<string[]> => {
    const rows: { reason_code: string }[] = await (await host.page.request.get(entries, { headers })).json()
    return rows.map((row) => row.reason_code)
  }
  // All four players are paid for each of the two matches, and the two winners of each match get a second payment.
  // Nobody pays a penalty.
  const expectedPayments = [...Array(8).fill('MATCH_COMPLETE_COINS'), ...Array(4).fill('MATCH_WIN_COINS')]
  await expect.poll(async () => (await reasons()).sort()).toEqual(expectedPayments)
  await server.stop()
})
