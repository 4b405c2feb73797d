import type { Page } from '@playwright/test'
import type { ScriptedPlayer } from '../server/game/tests/scriptedPlayer'
import { returningPlayer } from './returningPlayer'

/** From now on this page holds the player's seat; it opens the table, or another of its rooms. */
export async function sitDown(
  page: Page,
  { roomId, seat, token, name }: ScriptedPlayer,
  path = `/game?room=${roomId}`,
): Promise<void> {
  const held = { roomId, playerId: seat, reconnectToken: token, displayName: name, isHost: seat === 'P1' }
  await page.addInitScript(returningPlayer)
  await page.goto('/lobby')
  await page.evaluate(
    (session) => localStorage.setItem('velmora304:lastPrivateRoom', session),
    JSON.stringify({ ...held, tableCode: roomId, storedAt: '' }),
  )
  await page.goto(path)
}
