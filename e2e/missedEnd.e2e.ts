/*
 * Follows a player who leaves an online match shortly before its end and learns the result later.
 * The test starts its own server, because the match settings are passed to it as environment
 * variables, and raises the player's XP with the server's service key. It listens to the match's
 * WebSocket to find the moment for closing the page. A second page in the same context, which is
 * still signed in, then checks the result, the coins, the level and the history.
 */
import { expect } from '@playwright/test'
import { ACCOUNT_STARTER } from '../src/economy/catalogues/prices'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { startSeparateServer } from './separateServer'
import { newAccount, signIn } from './signIn'
import { test } from './test'

test('a player who closes the page in the last trick is paid, sees the result and the new level in the lobby once, and has the match in the history', async ({
  browser,
}) => {
  const server = await startSeparateServer({
    GAME_MATCH_SCALE: '0.06',
    GAME_MATCH_BEGIN: JSON.stringify(LAST_HAND_SETTINGS),
  })
  const context = await browser.newContext({ baseURL: server.url, viewport: { width: 844, height: 390 } })
  await context.addInitScript(returningPlayer, undefined)
  const page = await context.newPage()
  const { email, userId } = await newAccount(page, 'away')
  await signIn(page, email)
  await page.goto('/lobby')
  const coins = 'lobby-topbar-coins-balance'
  await expect(page.getByTestId(coins)).toHaveText(ACCOUNT_STARTER.coins.toLocaleString('en'))
  // The player starts with 490 XP, so that the match leads to the next level.
  const service = { apikey: server.serviceKey, authorization: `Bearer ${server.serviceKey}` }
  const wallet = await page.request.patch(`/backend/rest/v1/wallets?user_id=eq.${userId}`, {
    headers: service,
    data: { xp: 490 },
  })
  expect(wallet.ok(), await wallet.text()).toBe(true)

  // Must be set up before the table opens, because a page reports each connection only once, when
  // it is created.
  const lastTrick = new Promise<void>((resolve) => {
    page.on('websocket', (line) =>
      line.on('framereceived', ({ payload }) => {
        // Other messages carry no snapshot. The empty object then leaves the trick undefined, and
        // the comparison below is false.
        const { currentTrick } = JSON.parse(String(payload)).publicSnapshot ?? {}
        if (currentTrick?.trickNumber >= 2) resolve()
      }),
    )
  })
  await page.goto('/private-table')
  await page.getByTestId('private-table-create-action').click()
  await page.getByTestId('private-room-start-with-bots').click()
  await lastTrick
  await page.close()

  const lobby = await context.newPage()
  await lobby.goto('/lobby')
  const result = lobby.getByTestId('missed-match')
  // The result appears once the other players have finished the match.
  await expect(result).toContainText('wins', { timeout: 60_000 })
  const earnedCoins = lobby.getByTestId('scorecard-reward-coins')
  // Either amount is right, since the outcome depends on how the cards fall.
  await expect(earnedCoins).toHaveText(/^\+(50|150)$/)
  // `Number` accepts the plus sign, so `+150` adds 150 to the starting coins.
  const sum = (ACCOUNT_STARTER.coins + Number(await earnedCoins.textContent())).toLocaleString('en')
  await lobby.getByTestId('missed-match-continue').click()
  await expect(lobby.getByTestId('level-up-new-level')).toContainText('2')
  await lobby.getByTestId('level-up-continue').click()
  await expect(lobby.getByTestId(coins)).toHaveText(sum)

  await lobby.reload()
  await expect(lobby.getByTestId(coins)).toHaveText(sum)
  await expect(result.or(lobby.getByTestId('level-up-overlay'))).toHaveCount(0)
  await lobby.goto('/profile')
  await lobby.getByTestId('profile-section-card-matches').click()
  await expect(lobby.getByTestId('profile-match-0')).toContainText('Private', { ignoreCase: true })
  await expect(lobby.getByTestId('profile-match-1')).toHaveCount(0)
  await context.close()
  await server.stop()
})
