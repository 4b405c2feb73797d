/*
 * These tests play private matches against a real game server and interrupt them in different
 * ways. The first seats one browser page among players that speak to the server directly, then
 * cuts its line, reloads it and leaves the table. The second starts its own server with a
 * shortened match and lets two browser pages go through a match, the vote and a rematch. Both
 * route the WebSockets through the test, which is what allows a line to be cut, and the routes
 * have to exist before the page connects.
 */
import { expect, type Locator, type WebSocketRoute } from '@playwright/test'
import { createGameServer } from '../server/game/gameServer'
import { NO_LIMITS, openTable } from '../server/game/tests/openTable'
import { seededRandom } from '../src/engine/match/seededRandom'
import { joinSeat } from './joinSeat'
import { LAST_HAND_SETTINGS, returningPlayer } from './returningPlayer'
import { test } from './test'

/**
 * An element without a box gets NaN as its position. Comparisons with NaN are false, so the check
 * below fails and is tried again instead of passing by accident.
 */
const boxOf = async (element: Locator) => (await element.boundingBox({ timeout: 1000 })) ?? { x: Number.NaN, width: 0 }

test('a player returns to the same hand after a disconnect and a reload, and has to confirm before leaving', async ({
  page,
}) => {
  const [host, ...others] = await openTable(Number(process.env.E2E_GAME_PORT), 3)
  await host.ask('START_MATCH_WITH_BOTS', host.seatFields)
  for (const player of others) player.play()

  let line: WebSocketRoute | undefined
  await page.routeWebSocket(/\/ws$/, (webSocket) => {
    // A page that reconnects opens a new socket, which replaces the old one here, so `line` is the
    // latest connection.
    line = webSocket
    webSocket.connectToServer()
  })
  await joinSeat(page, host)

  const at = (testId: string) => page.getByTestId(testId)
  const myCards = page.locator('[data-testid^="hand-hit-"]')
  await expect(myCards.first()).toBeVisible()

  await others[0].ask('CHAT_MESSAGE', { roomId: host.roomId, chatText: 'Good evening' })
  await expect(at('corner-chat')).toHaveText('1')
  await at('corner-chat').click()
  await expect(at('private-chat-msg-1')).toContainText('Guest P2Good evening')
  await at('private-chat-input').fill('Hello!')
  await at('private-chat-input').press('Enter')
  await expect(at('private-chat-msg-2')).toContainText('YouHello!')
  await expect(async () => {
    // The messages at the seats disappear after a few seconds.
    for (const player of others)
      await player.ask('CHAT_MESSAGE', { roomId: host.roomId, chatText: 'Well played indeed, my dear friends!' })
    const { x: edge } = await boxOf(at('private-chat-panel'))
    for (const seat of ['P2', 'P3']) {
      const { x, width } = await boxOf(at(`seat-chat-bubble-${seat}`))
      // A bubble has to lie completely on one side of the panel's edge. With the edge at 500, a
      // bubble 150 wide may start at 300 and end at 450, but one starting at 420 would end at 570
      // and be cut.
      expect(x >= edge || x + width <= edge, `the panel cuts no word of ${seat} in half`).toBe(true)
    }
  }).toPass()
  await at('private-chat-close').click()
  await expect(at('corner-chat')).toHaveText('')

  // Closes the page's side of the connection, as if the server had gone away. The notice has to
  // appear and then vanish without any input.
  await line?.close({ code: 1001 })
  await expect(at('gprm-connection-notice')).toContainText('Reconnecting…')
  await expect(at('gprm-connection-notice')).toHaveCount(0)
  await expect(myCards.first()).toBeVisible()

  await page.reload()
  await expect(myCards.first()).toBeVisible()

  // The Back button must not leave the match at once; it first opens the question, which Escape
  // answers with staying.
  await page.goBack()
  await expect(at('gprm-leave-confirm')).toHaveAttribute('data-variant', 'abandon-warning')
  await expect(at('gprm-leave-confirm')).toContainText('As a guest you lose no coins')
  await page.keyboard.press('Escape')
  await expect(at('gprm-leave-confirm')).toHaveCount(0)
  // The sound can be changed at the table; only the link to all settings leaves the match.
  await at('corner-settings').click()
  await at('table-settings-all-control').click()
  // The click goes to the corner, because the middle of the backdrop may be covered by the dialog.
  await at('gprm-leave-confirm-backdrop').click({ position: { x: 5, y: 5 } })
  await expect(at('gprm-leave-confirm')).toHaveCount(0)
  await at('corner-exit').click()
  await at('gprm-leave-confirm-return').click()
  await expect(page).toHaveURL(/\/lobby$/)
  // After a player has left for good, a bot takes over the seat, and the player cannot reopen the table.
  await others[0].until(({ players }) => players[0].botTookOver, 'the computer player')
  await page.goForward()
  await expect(at('gprm-no-token-title')).toHaveText('No seat in this browser')
  // On a reload, `joinSeat` stores the player's seat again, as if the player returned on another device. The table
  // still cannot be reopened.
  await page.reload()
  await expect(at('gprm-no-token-title')).toHaveText('No seat in this browser')
  await page.goBack()
  await expect(page).toHaveURL(/\/lobby$/)
  await expect(at('return-to-table')).toHaveCount(0)
  // Once the others have left too, the same address has to report a finished match instead of a
  // missing seat.
  for (const player of others) await player.ask('LEAVE_ROOM', player.seatFields)
  await page.goForward()
  await expect(at('gprm-no-token-title')).toHaveText('This match is over')
  await Promise.all(others.map((player) => player.leave()))
})

test('two friends and two bots finish a match and play a rematch, although one of them is disconnected in between', async ({
  browser,
}) => {
  const server = await createGameServer({
    port: 0,
    settings: { matchScale: 0.02, begin: LAST_HAND_SETTINGS, rates: NO_LIMITS },
    random: seededRandom(1),
  })
  const wsUrl = `ws://127.0.0.1:${server.port}/ws`
  const openAsPlayer = async (path: string) => {
    const page = await (await browser.newContext({ viewport: { width: 844, height: 390 } })).newPage()
    let sockets: WebSocketRoute[] = []
    // The page asks this file for the server's address, so the answer leads it to the server
    // started above.
    await page.route('**/ws-config.json', (route) => route.fulfill({ json: { wsUrl } }))
    await page.routeWebSocket(wsUrl, (webSocket) => {
      // Both ends are kept, so that `dropLine` cuts the connection for the page and for the
      // server. A reconnect replaces the pair.
      sockets = [webSocket, webSocket.connectToServer()]
    })
    await page.addInitScript(returningPlayer)
    await page.goto(path)
    return { page, dropLine: () => Promise.all(sockets.map((end) => end.close())) }
  }
  const { page: host } = await openAsPlayer('/private-table')
  await host.getByTestId('private-table-create-action').click()
  await expect(host).toHaveURL(/\/private-room\/\w{6}$/)
  const firstTable = host.url()
  // The last six characters of the waiting room's address are the code that the invitation needs.
  const { page: friend, dropLine } = await openAsPlayer(`/private-table?join=${firstTable.slice(-6)}`)
  // The match takes only seconds, so both pages have to be ready before it starts.
  await expect(friend.getByTestId('private-room-ready-toggle')).toBeEnabled()
  await expect(host.getByTestId('private-room-seat-P2')).not.toContainText('Available')
  await host.getByTestId('private-room-start-with-bots').click()
  for (const page of [host, friend]) {
    await expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 60_000 })
    await expect(page.getByTestId('rematch-modal-title')).toHaveText('Play again?')
  }

  // Chat and reactions remain available while the result is shown.
  await friend.getByTestId('result-chat').click()
  await friend.getByTestId('private-chat-input').fill('Once more?')
  await friend.getByTestId('private-chat-input').press('Enter')
  await expect(host.getByTestId('result-words')).toContainText('Once more?')
  await friend.getByTestId('private-chat-close').click()
  await host.getByTestId('result-react').click()
  await host.getByTestId('corner-reaction-👏').click()
  await expect(friend.getByTestId('rematch-seat-P1')).toContainText('👏')

  const computerPlayers = () => host.locator('[data-testid="rematch-seat-P3"], [data-testid="rematch-seat-P4"]')
  // The names are kept to check after the rematch that the same computer players sit at the table.
  const names = await computerPlayers().allTextContents()
  await friend.getByTestId('rematch-modal-confirm').click()
  await expect(host.getByTestId('rematch-seat-P2')).toHaveAttribute('data-vote', 'confirmed')
  // The line is cut after the friend's vote and before the host's, so the vote has to outlast the
  // connection.
  await dropLine()
  await host.getByTestId('rematch-modal-confirm').click()
  // The second match also runs without any input.
  const isAtNextTable = (url: URL) => url.pathname === '/game' && url.searchParams.get('room') !== firstTable.slice(-6)
  for (const page of [host, friend]) {
    await expect(page).toHaveURL(isAtNextTable)
    await expect(page.getByTestId('rematch-result')).toContainText('wins', { timeout: 60_000 })
  }
  // Equal addresses mean that both players were sent to the same new table.
  expect(friend.url()).toBe(host.url())
  expect(await computerPlayers().allTextContents()).toEqual(names)

  // The first match has left no entry in the browser's history.
  await friend.goBack()
  await expect(friend).toHaveURL(/\/private-table$/)
  // A player who has left too early can still join the next match.
  await host.getByTestId('rematch-modal-confirm').click()
  await expect(friend.getByTestId('return-to-table')).toContainText('wants to play another match')
  await friend.getByTestId('return-to-table-go').click()
  await expect(friend.getByTestId('rematch-seat-P1')).toHaveAttribute('data-vote', 'confirmed')
  await server.close()
})
