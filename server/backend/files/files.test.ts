/*
 * Tests the life of photos against a running backend, through the client library and, where that
 * would get in the way, through plain requests or sockets. They cover upload, moderation,
 * replacement, deletion and the limits that protect disk and memory. Most tests share one server,
 * so each registers players under names of its own and compares file counts with a count taken at
 * its start. The test that needs a restart runs its own servers.
 */
import { execFile } from 'node:child_process'
import { once } from 'node:events'
import { readdir, utimes, writeFile } from 'node:fs/promises'
import { connect } from 'node:net'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { openDatabase } from '../openDatabase'
import { startTestBackend, type TestBackend } from '../startTestBackend'

let server: TestBackend
beforeAll(async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  server = await startTestBackend()
})
afterAll(() => server.close())

const jpeg = (text: string) => new Blob([text], { type: 'image/jpeg' })

it('stores a photo in its owner’s folder, shows it to everyone after approval, and deletes it', async () => {
  const ann = await server.newPlayer('ann')
  const bob = await server.newPlayer('bob')
  const photos = ann.client.storage.from('avatars')
  const path = `${ann.id}/avatar-1700000000000-0a1b2c3d.jpg`
  const options = { contentType: 'image/jpeg', upsert: true, cacheControl: '3600' }
  expect((await photos.upload(path, jpeg('one'), options)).error).toBeNull()
  // The second upload replaces the first under the same name, which the content `two` proves
  // below.
  expect((await photos.upload(path, jpeg('two'), options)).error).toBeNull()

  const { publicUrl } = photos.getPublicUrl(path).data
  const photoResponse = await fetch(publicUrl)
  expect([photoResponse.headers.get('content-type'), await photoResponse.text()]).toEqual(['image/jpeg', 'two'])
  // Saves just the path of the photo, without the host. The loop below shows that addresses on a
  // foreign host are refused by the database.
  const saved = await ann.client
    .from('profiles')
    .update({ avatar_url: new URL(publicUrl).pathname })
    .eq('auth_user_id', ann.id)
    .select('id')
  expect(saved.data).toHaveLength(1)
  // The second form has no scheme, but a browser would still load it from the foreign host.
  for (const host of ['https://tracker.example', '//tracker.example']) {
    const avatar_url = `${host}/storage/avatars/${ann.id}/a.jpg`
    const planted = await ann.client.from('profiles').update({ avatar_url }).eq('auth_user_id', ann.id)
    expect(planted.error?.code, avatar_url).toBe('23514')
  }
  // Uploads one after another, so that their age is clear. The two oldest of these seven are
  // dropped to make room, while the photo in the profile stays although it is older than all of
  // them.
  for (let n = 0; n < 7; n += 1) await photos.upload(`${ann.id}/avatar-${n}.jpg`, jpeg(`later ${n}`), options)
  const statuses = ['avatar-0', 'avatar-1', 'avatar-2', 'avatar-6'].map(async (name) => {
    const { data } = photos.getPublicUrl(`${ann.id}/${name}.jpg`)
    return (await fetch(data.publicUrl)).status
  })
  expect(await Promise.all(statuses)).toEqual([404, 404, 200, 200])
  // Reads the profile as another player, because what counts is the photo that others get to see.
  const visiblePhoto = async () =>
    (await bob.client.rpc('get_public_profile_v1', { p_target_user_id: ann.id })).data.avatar_url
  // Nobody has called avatar_moderate_v1.
  await expect.poll(visiblePhoto).toContain(`/avatars/${ann.id}/approved/`)
  // The approved photo has its own address under `approved/`, which stays the same for the rest of
  // the test.
  const approvedUrl = new URL(await visiblePhoto(), server.origin)
  expect(await (await fetch(approvedUrl)).text()).toBe('two')
  expect(
    (await bob.client.functions.invoke('avatar_moderate_v1', { body: { authUserId: ann.id } })).error,
  ).not.toBeNull()
  // An approved photo cannot be replaced, because the new one would not be moderated.
  expect((await photos.upload(path, jpeg('another'), options)).error?.message).toContain('row-level security')
  // The refused upload must leave the old content untouched.
  expect(await (await fetch(publicUrl)).text()).toBe('two')

  // Bob may not delete Ann's photo. The result of his call is not looked at, just that the photo
  // is still there.
  await bob.client.storage.from('avatars').remove([path])
  expect((await fetch(publicUrl)).status).toBe(200)
  // Takes the photo out of the profile before deleting it. The approved one is not deleted by name
  // here, yet it has to disappear as well, which may take a moment and is therefore polled.
  await ann.client.from('profiles').update({ avatar_url: null }).eq('auth_user_id', ann.id)
  await photos.remove([path])
  expect((await fetch(publicUrl)).status).toBe(404)
  await expect.poll(async () => (await fetch(approvedUrl)).status).toBe(404)
})

it('deletes a rejected photo, and accepts its content under no other name', async () => {
  const { client, id } = await server.newPlayer('rude')
  // Uploads a photo and puts it into the profile. The result of the profile update is returned
  // along with the address, so that a refusal shows up in `error`.
  const submit = async (name: string, content: string) => {
    const photos = client.storage.from('avatars')
    await photos.upload(`${id}/${name}`, jpeg(content))
    const avatar_url = photos.getPublicUrl(`${id}/${name}`).data.publicUrl
    return { avatar_url, ...(await client.from('profiles').update({ avatar_url }).eq('auth_user_id', id)) }
  }
  const { avatar_url } = await submit('a.jpg', 'rude')
  // Uses the service key to reject the photo, in place of a reviewer.
  const service = server.newClient(await server.serviceKey())
  await service.from('photo_reviews').update({ status: 'rejected' }).eq('user_id', id)
  // The file is removed some time after the status has changed, so the test polls for it.
  await expect.poll(async () => (await fetch(avatar_url)).status).toBe(404)
  // The same bytes under a new name are refused, and other bytes pass in the next step, so the
  // rejection is tied to the content.
  expect((await submit('b.jpg', 'rude')).error?.message).toBe('This photo was rejected.')
  expect((await submit('c.jpg', 'polite')).error).toBeNull()
})

it('deletes an account with the files of its photos', async () => {
  const { client, id } = await server.newPlayer('leaving')
  // Counts the entries of the folder on the disk, so a file that the database has forgotten would
  // still be noticed.
  const storedFileCount = async () => (await readdir(join(server.dataDir, 'files'))).length
  const before = await storedFileCount()
  await client.storage.from('avatars').upload(`${id}/avatar.jpg`, jpeg('photo'))
  expect(await storedFileCount()).toBe(before + 1)

  const BACKEND_SERVICE_KEY = await server.serviceKey()
  // The script runs as its own process and learns the server and the key from its environment.
  const env = { ...process.env, VITE_BACKEND_URL: `${server.origin}/backend/`, BACKEND_SERVICE_KEY }
  // The capital letter checks that the script finds the account regardless of how the address is
  // written.
  const deleteAccount = () =>
    promisify(execFile)('node', ['--import', 'tsx', 'scripts/deleteAccount.ts', 'Leaving@example.com'], { env })
  expect((await deleteAccount()).stdout).toContain('is deleted')
  expect(await storedFileCount()).toBe(before)
  // A second run has to fail, since the first has removed the account.
  await expect(deleteAccount()).rejects.toThrow('There is no account')
})

it('stores at most seven files per player, whatever their names, even with simultaneous uploads', async () => {
  const { client, id } = await server.newPlayer('hoarder')
  const photos = client.storage.from('avatars')
  const storedFileCount = async () => (await readdir(join(server.dataDir, 'files'))).length
  const before = await storedFileCount()
  const upload = (name: string) => photos.upload(`${id}/${name}`, jpeg(name), { upsert: true })
  // Eight uploads to one name at the same moment may leave just one file. A leftover from a lost
  // race would raise the count.
  await Promise.all(Array.from({ length: 8 }, () => upload('same.jpg')))
  expect(await storedFileCount()).toBe(before + 1)

  // The profile points to the longest name, which is uploaded last. The limit therefore has to
  // hold even though the profile names a photo that does not exist yet.
  const avatar_url = photos.getPublicUrl(`${id}/abcdefghijkl.jpg`).data.publicUrl
  await client.from('profiles').update({ avatar_url }).eq('auth_user_id', id)
  // Gives twelve different names, from `a` for 1 to `abcdefghijkl` for 12, which is more than the
  // seven files allowed.
  for (let n = 1; n <= 12; n += 1) await upload('abcdefghijkl'.slice(0, n))
  expect(await storedFileCount()).toBeLessThanOrEqual(before + 7)
})

it('deletes the photos of a deleted account, but no other files in their folder', async () => {
  vi.spyOn(console, 'log').mockReturnValue()
  const firstServer = await startTestBackend()
  const files = join(firstServer.dataDir, 'files')
  const { client, id } = await firstServer.newPlayer('gone')
  const photos = client.storage.from('avatars')
  await photos.upload(`${id}/a.jpg`, jpeg('me'))
  await firstServer.stop()
  // Opens the database after the server has stopped, as two must not use the folder at once.
  // Deleting the row directly leaves the photo on the disk, so the next start has to clean it up.
  const database = await openDatabase({ dataDir: join(firstServer.dataDir, 'database') })
  await database.queryFirstRow({ role: 'owner' }, 'delete from auth.users where id = $1', [id])
  await database.close()
  await writeFile(join(files, 'notes.txt'), '')
  // Dates the file back to 1970, so that it does not survive merely for being new.
  await utimes(join(files, 'notes.txt'), 0, 0)
  const second = await startTestBackend({ dataDir: firstServer.dataDir })
  const { pathname } = new URL(photos.getPublicUrl(`${id}/a.jpg`).data.publicUrl)
  // Puts the path of the photo on the address of the second server, because the stored address
  // belongs to the first one.
  expect((await fetch(`${second.origin}${pathname}`)).status).toBe(404)
  expect(await readdir(files)).toEqual(['notes.txt'])
  await second.close()
})

it('rejects uploads with the messages that pages expect', async () => {
  const { client, id, token } = await server.newPlayer('cleo')
  // Returns the message in lower case, so that the checks do not depend on capitals.
  const upload = async (who: typeof client, bucket: string, path: string, file: Blob) =>
    (await who.storage.from(bucket).upload(path, file, { upsert: true })).error?.message.toLowerCase()
  expect(await upload(client, 'nowhere', `${id}/a.jpg`, jpeg('x'))).toContain('bucket not found')
  expect(await upload(client, 'avatars', `someone-else/a.jpg`, jpeg('x'))).toContain('row-level security')
  // Encoded slashes reach the server as part of one segment. `fetch` resolves the plain `..`
  // itself, so that request arrives with an empty name after the bucket.
  for (const name of ['..%2fsomeone-else%2fa.jpg', 'a%2fb.jpg', '..']) {
    const headers = { authorization: `Bearer ${token}`, 'content-type': 'image/jpeg' }
    const ip = `${server.origin}/backend/storage/v1/object/avatars/${id}/${name}`
    expect((await fetch(ip, { method: 'POST', headers, body: 'x' })).ok).toBe(false)
  }
  // A client that has not signed in gets another message than a player who writes into a foreign
  // folder.
  expect(await upload(server.newClient(), 'avatars', `${id}/a.jpg`, jpeg('x'))).toMatch('permission denied')
  // This is one byte more than 5 MiB, so it tests the exact limit. The next upload is almost four
  // times as large and must still get a readable answer, not a broken connection.
  expect(await upload(client, 'avatars', `${id}/a.jpg`, jpeg('x'.repeat(5 * 1024 * 1024 + 1)))).toContain(
    'maximum allowed size',
  )
  expect(await upload(client, 'avatars', `${id}/a.jpg`, jpeg('x'.repeat(20_000_000)))).toContain('maximum allowed size')
  expect(await upload(client, 'avatars', `${id}/a.jpg`, new Blob(['x'], { type: 'text/html' }))).toContain('mime type')
})

it('pays for a watched advertisement through the server function', async () => {
  const { client, id } = await server.newPlayer('dora')
  // Contains the start of the player's id and the current time, so each run gets a different
  // transaction.
  const transactionId = `cl:${id.slice(0, 8)}:1234567890:${Date.now().toString(36)}`
  const body = { transactionId, adUnitId: 'ca-app-pub-1234567890' }
  const { data } = await client.functions.invoke('admob_verify_rewarded_ad_v1', { body })
  expect(data).toMatchObject({ status: 'granted', coins_credited: 100 })
})

it('does not fill the memory with photos for clients that never read them', async () => {
  const fay = await server.newPlayer('fay')
  const photos = fay.client.storage.from('avatars')
  // With 40 visitors, photos of 5 MiB would take 200 MiB if each response were held in memory. The
  // test allows half of that.
  const large = new Blob([new Uint8Array(5 * 1024 * 1024)], { type: 'image/jpeg' })
  await photos.upload(`${fay.id}/large.jpg`, large, { contentType: 'image/jpeg' })
  const { host, port, pathname } = new URL(photos.getPublicUrl(`${fay.id}/large.jpg`).data.publicUrl)
  // `arrayBuffers` includes the memory of Node's buffers, which the heap size leaves out.
  const usedMemory = () => process.memoryUsage().arrayBuffers
  const before = usedMemory()
  const visitors = await Promise.all(
    Array.from({ length: 40 }, async () => {
      // Without a listener, an error on one of these sockets would be thrown and end the test run.
      const visitor = connect(Number(port), '127.0.0.1').on('error', () => {})
      visitor.write(`GET ${pathname} HTTP/1.1\r\nHost: ${host}\r\n\r\n`)
      // Waits until the response has begun but does not read it, so the socket fills up and the
      // server has to hold back the rest.
      await once(visitor, 'readable')
      return visitor
    }),
  )
  expect(usedMemory() - before).toBeLessThan(100 * 1024 * 1024)
  for (const visitor of visitors) visitor.destroy()
  // A visitor who does read must still receive the complete photo.
  expect((await (await fetch(`http://${host}${pathname}`)).blob()).size).toBe(large.size)
})

// Twelve accounts with five photos of 5 MiB each would store 300 MiB. No account goes over seven
// files, so a limit per player would not stop this.
it('keeps a script with many accounts from filling the disk with photos', async () => {
  const large = new Blob([new Uint8Array(5 * 1024 * 1024)], { type: 'image/jpeg' })
  const outcomes: string[] = []
  for (let account = 0; account < 12; account += 1) {
    const { client, id } = await server.newPlayer(`filler${account}`)
    const upload = (n: number) => client.storage.from('avatars').upload(`${id}/${n}.jpg`, large)
    // `Promise.all` keeps the order of the calls, so the last outcome belongs to the last upload
    // of the twelfth account.
    for (const { error } of await Promise.all([0, 1, 2, 3, 4].map(upload))) outcomes.push(error?.message ?? 'kept')
  }
  // Checks just the two ends, because the point at which the limit sets in is not part of the
  // test.
  expect(outcomes[0]).toBe('kept')
  expect(outcomes.at(-1)).toBe('Request rate limit reached')
})
