/*
 * Servers are killed during a match to check that seats, cards and coins survive. The first test
 * kills a separate server with four signed-in players and compares the hand and the payments
 * afterwards. The second stops only the game server, lets a player leave meanwhile, and watches
 * through another seat whether the news arrives. Both read the database through the REST interface
 * with the service key, because the pages show only a player's own coins. Each test starts its own
 * servers and stops them at the end.
 */
import { expect } from '@playwright/test'
import { openTable } from '../server/game/tests/openTable'
import { ScriptedPlayer } from '../server/game/tests/scriptedPlayer'
import { ACCOUNT_STARTER } from '../src/economy/catalogues/prices'
import { joinSeat } from './joinSeat'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { startGameServer, startSeparateServer } from './separateServer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

test('four players continue the same hand after the server was killed, and are paid once', async ({ browser }) => {
  // The match has a single hand. At this time scale it takes more than a minute, so that slow pages can show it before
  // the restart. After the restart, a smaller scale shortens the hand to seconds.
  const server = await startSeparateServer({
    GAME_MATCH_SCALE: '0.2',
    GAME_MATCH_BEGIN: JSON.stringify(LAST_HAND_SETTINGS),
  })
  // Each player needs a context of their own, since the sign-in is kept in the browser's storage.
  // Promise.all keeps the order of the names, so the first page belongs to the host.
  const pages = await Promise.all(
    ['host', 'second', 'third', 'fourth'].map(async (name) => {
      const context = await browser.newContext({ baseURL: server.url, viewport: { width: 844, height: 390 } })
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
  // The URL check above guarantees six characters at the end, so '/private-room/ABC123' gives
  // 'ABC123'.
  const code = host.url().slice(-6)
  for (const page of guests) await page.goto(`/private-table?join=${code}`)
  for (const page of pages) await page.getByTestId('private-room-ready-toggle').click()
  await host.getByTestId('private-room-start-match').click()

  const cards = host.locator('[data-testid^="hand-hit-"]')
  const cardNames = () => cards.evaluateAll((cardElements) => cardElements.map((card) => card.dataset.testid))
  // The counter shows that the hand is being played, so the cards read next are those of the hand
  // that must survive.
  await expect(host.getByText(/^[1-8] \/ 8$/)).toBeVisible({ timeout: 60_000 })
  const dealtCards = await cardNames()
  await server.killAndRestart({ GAME_MATCH_SCALE: '0.06' })
  for (const page of pages) {
    await expect(page.getByTestId('gprm-connection-notice')).toHaveCount(0)
    await expect(page.getByTestId('reconnecting-modal')).toHaveCount(0)
  }
  // The cards now in the hand must all be among the cards read earlier. Fewer cards are fine,
  // because some may have been played: six of the eight pass, but a single new card, as from a
  // second deal, fails.
  expect(dealtCards).toEqual(expect.arrayContaining(await cardNames()))

  for (const page of pages) await expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 60_000 })
  const headers = { apikey: server.serviceKey, authorization: `Bearer ${server.serviceKey}` }
  const payments = `/backend/rest/v1/wallet_ledger?ref=eq.${code}&reason_code=eq.MATCH_COMPLETE_COINS&select=user_id`
  const readPayments = async (): Promise<{ user_id: string }[]> =>
    (await host.request.get(payments, { headers })).json()
  // A page that got no response in time requests the reward again.
  await expect
    .poll(async () => new Set((await readPayments()).map((row) => row.user_id)).size, { timeout: 60_000 })
    .toBe(4)
  // The poll counts different players, and this line counts payments. If one player were paid
  // twice, the poll would still see 4, but there would be 5 rows here.
  expect(await readPayments()).toHaveLength(4)
  await server.stop()
})

test('a player who leaves while the game server is down pays no penalty, and the others see that the player has left', async ({
  browser,
}) => {
  const server = await startSeparateServer({})
  // The game server runs apart from the web server and the backend, so it can be killed while the
  // pages and the wallet stay reachable.
  const game = await startGameServer(server)
  const context = await browser.newContext({ baseURL: server.url, viewport: { width: 844, height: 390 } })
  const page = await context.newPage()
  // This sends the page's socket to the game server that the test controls. It must be set before
  // the table is opened.
  await page.route('/ws-config.json', (route) => route.fulfill({ json: { wsUrl: `ws://localhost:${game.port}/ws` } }))
  // Without bind, the method would lose its page when called as a plain function.
  const at = page.getByTestId.bind(page)
  const { email, userId } = await newAccount(page, 'ann')
  await signIn(page, email)
  const token = await page.evaluate(
    () =>
      JSON.parse(Object.entries(localStorage).find(([key]) => key.endsWith('-auth-token'))?.[1] ?? '{}').access_token,
  )
  // Two players sit down, but only one token is given, so that Ann's seat belongs to the signed-in
  // account.
  const [ann, bob] = await openTable(game.port, 2, [token])
  await ann.ask('START_MATCH_WITH_BOTS', ann.seatFields)
  // The scripted player gives up the connection before the page takes over the same seat with its
  // token.
  await ann.leave()
  await joinSeat(page, ann)
  await expect(page.locator('[data-testid^="hand-hit-"]').first()).toBeVisible()

  const headers = { apikey: server.serviceKey, authorization: `Bearer ${server.serviceKey}` }
  const coins = async (): Promise<number> => {
    const response = await page.request.get(`/backend/rest/v1/wallets?user_id=eq.${userId}&select=coins`, { headers })
    return (await response.json())[0]?.coins
  }
  await game.kill()
  // The page must have noticed the lost connection first, so that leaving really happens while the
  // server is down.
  await expect(at('gprm-connection-notice')).toContainText('Your seat is kept')
  await at('corner-exit').click()
  await at('gprm-leave-confirm-return').click()
  await expect(page).toHaveURL(/\/lobby$/)
  const balance = at('lobby-topbar-coins-balance')
  await expect(balance).toHaveText(ACCOUNT_STARTER.coins.toLocaleString('en'))
  await game.startAgain()
  const friend = await ScriptedPlayer.connect(game.port)
  await friend.rebind(bob)
  // Ann sat down first, so she is players[0]. Bob's seat learns of her leaving only after the
  // restart.
  await friend.until(({ players }) => players[0].hasLeft, 'the news that the player has left')
  // The stored balance is read after the server has processed the leaving, when a penalty would
  // already show.
  expect(await coins()).toBe(ACCOUNT_STARTER.coins)
  await friend.leave()
  await game.stop()
  await server.stop()
})
