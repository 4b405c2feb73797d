/*
 * Plays a private match with four signed-in players on a server of its own, kills that server in
 * the middle of a hand and starts it again. The pages must reconnect by themselves, keep their
 * cards and reach the result. The payments are then read from the backend with the service key, so
 * the server may stop only after that.
 */
import { expect as expectSoon, test } from '@playwright/test'
import { LAST_HAND, returningPlayer } from './returningPlayer'
import { startOwnServer } from './serverAt'
import { newAccount, signIn } from './signIn'

const expect = expectSoon.configure({ timeout: 30_000 })

test('four players go on with the same hand after the server was killed, and are paid once', async ({ browser }) => {
  test.slow()
  // One hand, in which the clocks play all cards within some twenty seconds: pages on a busy machine must see it begin.
  const server = await startOwnServer({ GAME_MATCH_SCALE: '0.06', GAME_MATCH_BEGIN: JSON.stringify(LAST_HAND) })
  const pages = await Promise.all(
    ['host', 'second', 'third', 'fourth'].map(async (name) => {
      // Each player needs a context of their own, because pages of one context share their storage
      // and thus the signed-in account.
      const context = await browser.newContext({ baseURL: server.address, viewport: { width: 844, height: 390 } })
      const page = await context.newPage()
      await page.addInitScript(returningPlayer, undefined)
      await signIn(page, (await newAccount(page, name)).email)
      return page
    }),
  )
  const [host, ...guests] = pages
  await host.goto('/private-table')
  await host.getByTestId('private-table-create-action').click()
  await expect(host).toHaveURL(/\/private-room\/\w{6}$/)
  // The check above has waited for the address of the room, which ends with its six-character
  // code.
  const code = host.url().slice(-6)
  for (const page of guests) await page.goto(`/private-table?join=${code}`)
  for (const page of pages) await page.getByTestId('private-room-ready-toggle').click()
  await host.getByTestId('private-room-start-match').click()

  const cards = host.locator('[data-testid^="hand-hit-"]')
  const cardNames = () => cards.evaluateAll((shown) => shown.map((card) => card.dataset.testid))
  await expect(host.getByText(/^[1-8] \/ 8$/)).toBeVisible()
  const dealt = await cardNames()
  await server.killAndRestart()
  for (const page of pages) {
    await expect(page.getByTestId('gprm-connection-notice')).toHaveCount(0)
    await expect(page.getByTestId('reconnecting-modal')).toHaveCount(0)
  }
  // The clocks may have played cards in the meantime, so the hand may shrink but not gain a card:
  // after A, B and C, the cards A and C pass, but A and D fail.
  expect(dealt).toEqual(expect.arrayContaining(await cardNames()))

  for (const page of pages) await expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 60_000 })
  const headers = { apikey: server.serviceKey, authorization: `Bearer ${server.serviceKey}` }
  const payments = `/backend/rest/v1/wallet_ledger?ref=eq.${code}&reason_code=eq.MATCH_COMPLETE_COINS&select=user_id`
  const paid = async (): Promise<{ user_id: string }[]> => (await host.request.get(payments, { headers })).json()
  // A page that got no answer in time asks again by itself.
  await expect.poll(async () => new Set((await paid()).map((row) => row.user_id)).size, { timeout: 60_000 }).toBe(4)
  // The set above counts players, so a second payment to one of them shows only in the number of
  // rows: five rows could still be four players.
  expect(await paid()).toHaveLength(4)
  await server.stop()
})
