import type { Page } from '@playwright/test'
import type { ScriptedPlayer } from '../server/game/tests/scriptedPlayer'
import { returningPlayer } from './returningPlayer'

/** From now on this page holds the player's seat, at the live table. */
export async function sitDown(page: Page, { roomId, seat, token, name }: ScriptedPlayer): Promise<void> {
  const held = { roomId, playerId: seat, reconnectToken: token, displayName: name, isHost: seat === 'P1' }
  await page.addInitScript(returningPlayer)
  // The token is laid there only once: by a reload the page holds a newer one.
  await page.addInitScript(
    (session) => {
      localStorage['velmora304:lastPrivateRoom'] ??= session
    },
    JSON.stringify({ ...held, tableCode: roomId, storedAt: '' }),
  )
  await page.goto(`/game?room=${roomId}`)
}
