import type { Page } from '@playwright/test'
import type { ScriptedPlayer } from '../server/game/tests/scriptedPlayer'
import { returningPlayer } from './returningPlayer'

/** Gives the page a player's seat and opens the table. */
export async function joinSeat(page: Page, { roomId, seat, token, name }: ScriptedPlayer): Promise<void> {
  const seatSession = { roomId, playerId: seat, reconnectToken: token, displayName: name, isHost: seat === 'P1' }
  await page.addInitScript(returningPlayer)
  // The token is stored only once, because the page gets a newer one that must survive a reload.
  await page.addInitScript(
    (session) => {
      localStorage['velmora304:lastPrivateRoom'] ??= session
    },
    JSON.stringify({ ...seatSession, tableCode: roomId, storedAt: '' }),
  )
  await page.goto(`/game?room=${roomId}`)
}
