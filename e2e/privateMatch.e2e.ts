import { expect as expectSoon, test, type WebSocketRoute } from '@playwright/test'
import { openTable } from '../server/game/tests/openTable'
import { returningPlayer } from './returningPlayer'

/** With all the other journeys beside it, a table takes its time to open. */
const expect = expectSoon.configure({ timeout: 15_000 })

test('a player comes back to the same hand after a lost line and a reload, and is asked before leaving', async ({
  page,
}) => {
  const [host, ...others] = await openTable(Number(process.env.E2E_GAME_PORT), 3)
  await host.ask('START_MATCH_WITH_BOTS', host.at)
  for (const person of others) person.play()
  const { roomId, seat: playerId, token: reconnectToken, name: displayName } = host
  const seat = { roomId, playerId, reconnectToken, displayName, isHost: true, tableCode: roomId, storedAt: '' }

  let line: WebSocketRoute | undefined
  await page.routeWebSocket(/\/ws$/, (opened) => {
    line = opened
    opened.connectToServer()
  })
  await page.addInitScript(returningPlayer)
  await page.goto('/lobby')
  await page.evaluate((text) => localStorage.setItem('velmora304:lastPrivateRoom', text), JSON.stringify(seat))
  await page.goto(`/game?room=${roomId}`)

  const at = (testId: string) => page.getByTestId(testId)
  const myCards = page.locator('[data-testid^="hand-hit-"]')
  await expect(myCards.first()).toBeVisible()

  await line?.close({ code: 1001 })
  await expect(at('gprm-connection-notice')).toContainText('Reconnecting…')
  await expect(at('gprm-connection-notice')).toHaveCount(0)
  await expect(myCards.first()).toBeVisible()

  await page.reload()
  await expect(myCards.first()).toBeVisible()

  await page.goBack()
  await expect(at('gprm-leave-confirm')).toHaveAttribute('data-variant', 'abandon-warning')
  await page.keyboard.press('Escape')
  await at('gprm-leave-confirm-stay').click()
  await at('corner-settings').click()
  await at('gprm-leave-confirm-backdrop').click({ position: { x: 5, y: 5 } })
  await expect(at('gprm-leave-confirm')).toHaveCount(0)
  await at('corner-exit').click()
  await at('gprm-leave-confirm-return').click()
  await expect(page).toHaveURL(/\/lobby$/)
  await Promise.all(others.map((person) => person.leave()))
})
