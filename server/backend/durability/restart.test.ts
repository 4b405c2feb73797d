/*
 * Takes one data folder through three servers. The first creates a player with coins and a photo,
 * the second must find both again, and the third starts with `fresh` and must know nothing of
 * them. The token from the first server is used throughout, which shows whether the sessions and
 * the signing secret outlive a restart.
 */
import { chmod, stat } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, it, vi } from 'vitest'
import { startTestBackend } from '../startTestBackend'

it('keeps all data after a restart, closed to other users, and deletes it if `fresh` is set', async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  const firstServer = await startTestBackend()
  const { client, id, token } = await firstServer.newPlayer('ann')
  const { data: claim } = await client.rpc('claim_daily_bonus_v1').single<{ coins_balance: number }>()
  expect(claim?.coins_balance).toBeGreaterThan(0)
  const photo = `${id}/avatar-1700000000000-0a1b2c3d.jpg`
  await client.storage.from('avatars').upload(photo, new Blob(['photo'], { type: 'image/jpeg' }))
  await firstServer.stop()
  const folders = ['database', 'files'].map((name) => join(firstServer.dataDir, name))
  // The mask keeps the permission bits and drops the file type, which `mode` contains as well.
  const rights = () => Promise.all(folders.map(async (folder) => (await stat(folder)).mode & 0o777))
  expect(await rights()).toEqual([0o700, 0o700])
  // Opens the folders to other users, so that the next check proves that a start closes existing
  // folders too, and not just new ones.
  for (const folder of folders) await chmod(folder, 0o755)

  const wallet = async ({ origin }: { origin: string }) => {
    const headers = { authorization: `Bearer ${token}` }
    return fetch(`${origin}/backend/rest/v1/rpc/init_signed_in_wallet_v1`, { method: 'POST', headers })
  }
  // `stop` leaves the data folder in place for this server, whereas the last server ends with
  // `close`.
  const second = await startTestBackend({ dataDir: firstServer.dataDir })
  expect(await rights()).toEqual([0o700, 0o700])
  // The same balance with `grant_applied_now` false shows that the old wallet was found and no new
  // one was given its starting coins.
  expect(await (await wallet(second)).json()).toMatchObject([
    { coins_balance: claim?.coins_balance, grant_applied_now: false },
  ])
  const photoResponse = await fetch(`${second.origin}/backend/storage/v1/object/public/avatars/${photo}`)
  expect(await photoResponse.text()).toBe('photo')
  await second.stop()

  const emptyServer = await startTestBackend({ dataDir: firstServer.dataDir, fresh: true })
  // The token has not changed, but the server that could accept it is gone with its data, so it is
  // refused.
  expect((await wallet(emptyServer)).status).toBe(401)
  const account = { email: 'ann@example.com', password: 'long enough' }
  expect((await emptyServer.newClient().auth.signInWithPassword(account)).error?.message).toBe(
    'Invalid login credentials',
  )
  await emptyServer.close()
})
