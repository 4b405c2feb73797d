/*
 * Runs the site handler on a real HTTP server over a small temporary build, and checks which file,
 * status and headers each kind of path gets. The setup writes files whose short contents identify
 * them in a response, and the tests share that server and folder. The last two tests need neither:
 * they run the clock script in a separate context and ask Vite directly which files it would
 * serve.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { request as ask, createServer, type IncomingHttpHeaders } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { runInNewContext } from 'node:vm'
import { brotliCompressSync } from 'node:zlib'
import { isFileServingAllowed, resolveConfig } from 'vite'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { clockOffset, clockScript } from './clock'
import { createSiteHandler, secretFiles } from './page'

const web = createServer()
let folder = ''
let port = 0

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'page-'))
  const dist = join(folder, 'dist')
  await mkdir(join(dist, 'assets'), { recursive: true })
  // Lies next to the served folder, so only a path that escapes from `dist` could reach it.
  await writeFile(join(folder, 'secret.txt'), 'secret')
  await writeFile(join(dist, 'index.html'), '<head></head>the page')
  await writeFile(join(dist, 'r.html'), 'an invitation')
  await writeFile(join(dist, 'zoze.html'), 'another game')
  await mkdir(join(dist, 'invite'))
  await writeFile(join(dist, 'invite/index.html'), 'a friend’s link')
  await writeFile(join(dist, 'assets/start.js'), 'start()')
  // There is no `.gz` copy, so a client that accepts only gzip gets the uncompressed file.
  await writeFile(join(dist, 'assets/start.js.br'), brotliCompressSync('start()'))
  await writeFile(join(dist, '404.html'), 'not here')
  await writeFile(join(dist, 'sound.mp3'), '0123456789')
  web.on('request', await createSiteHandler({ dev: false, dist, dataDir: folder, web, clockOffsetMs: 0 }))
  // Port 0 lets the system choose a free port, which is known only after listening has begun.
  await new Promise<void>((resolve) => web.listen(0, '127.0.0.1', resolve))
  const serverAddress = web.address()
  port = typeof serverAddress === 'object' ? (serverAddress?.port ?? 0) : 0
})
afterAll(async () => {
  web.close()
  await rm(folder, { recursive: true })
})

/** Sends a request without `fetch`, which would normalise the path and decompress the response. */
function get(path: string, headers: Record<string, string> = {}, method = 'GET') {
  return new Promise<{ status?: number; headers: IncomingHttpHeaders; body: string }>((resolve, reject) => {
    const clientRequest = ask({ port, path, headers, method, host: '127.0.0.1' }, (response) => {
      let body = ''
      // Latin-1 turns each byte into one character, so compressed bodies can be read as a string
      // too.
      response.setEncoding('latin1').on('data', (chunk) => {
        body += chunk
      })
      response.on('end', () => resolve({ status: response.statusCode, headers: response.headers, body }))
    })
    clientRequest.on('error', reject).end()
  })
}

it('paths of the router return the page, missing files a 404', async () => {
  // The dot in the last path belongs to the query, which is cut off before the extension is looked
  // for.
  for (const path of ['/', '/lobby', '/private-table?join=ABC.DEF']) {
    expect(await get(path)).toMatchObject({ status: 200, body: '<head></head>the page' })
  }
  // All of these have an extension, so they are treated as files and never fall back to the page.
  // The exact status may differ, so any 4xx will do.
  for (const path of ['/audio/none.mp3', '/assets/none.js', '/../secret.txt', '/%2e%2e/secret.txt', '/a%00.js']) {
    const { status = 0, body } = await get(path)
    expect([path, status >= 400 && status < 500, body.includes('secret')]).toEqual([path, true, false])
  }
  for (const path of ['/r/ABC123', '/private-room/ABC123']) expect((await get(path)).body).toBe('an invitation')
  // `/zoze/lobby` has no file of its own and falls back to the first part of its path,
  // `zoze.html`.
  for (const path of ['/zoze', '/zoze/lobby']) expect((await get(path)).body).toBe('another game')
  expect((await get('/invite/?ref=ABCD2345')).body).toContain('a friend')
  // A browser that follows a link gets an error page, code that requests a file gets a plain 404.
  expect(await get('/game.apk', { accept: 'text/html,*/*' })).toMatchObject({ status: 404, body: 'not here' })
  expect((await get('/none.mp3', { accept: '*/*' })).body).not.toBe('not here')
  expect((await get('/', {}, 'POST')).status).toBe(405)
})

it('scripts are cached forever, other files are revalidated, and sounds support range requests', async () => {
  const code = await get('/assets/start.js', { 'accept-encoding': 'gzip, br' })
  expect(code.headers).toMatchObject({
    'content-encoding': 'br',
    'content-type': expect.stringContaining('javascript'),
    'cache-control': expect.stringContaining('immutable'),
  })
  expect((await get('/assets/start.js', { 'accept-encoding': 'gzip' })).body).toBe('start()')

  const page = await get('/lobby')
  expect(page.headers['cache-control']).toBe('no-cache')
  // Sending the ETag back confirms that `no-cache` still saves the download while the file is
  // unchanged.
  expect((await get('/lobby', { 'if-none-match': page.headers.etag ?? '' })).status).toBe(304)
  expect(await get('/sound.mp3', { range: 'bytes=2-4' })).toMatchObject({ status: 206, body: '234' })
  // A negative range counts from the end: the last two of the ten bytes.
  expect(await get('/sound.mp3', { range: 'bytes=-2' })).toMatchObject({ status: 206, body: '89' })
  // Byte 90 lies beyond the end of the ten-byte file.
  expect((await get('/sound.mp3', { range: 'bytes=90-' })).status).toBe(416)
})

it('sets the clock of the page to the day of an event', () => {
  const offsetMs = clockOffset('2026-06-13T12:00Z')
  const window: { Date?: DateConstructor } = {}
  // The script gets a `Date` from a context of its own and puts its replacement on `window`, so
  // the clock of the test process stays as it is.
  runInNewContext(clockScript(offsetMs), { window, Date: runInNewContext('Date') })
  const Shifted = window.Date ?? Date
  // Compares only up to the minute, because the shifted clock keeps running.
  expect(new Shifted().toISOString()).toMatch('2026-06-13T12:00')
  // A time that is passed in must not be shifted a second time.
  expect(new Shifted(Shifted.now()).getUTCDate()).toBe(13)
  expect(new Shifted(0).getTime()).toBe(0)
  expect(() => clockOffset('soon')).toThrow('APP_NOW')
})

it('serves neither player data nor keys in development', async () => {
  // The data folder has another name than `.data` here, so both the configured folder and the
  // fixed entries of the list are tested.
  const server = { fs: { deny: secretFiles('players') } }
  // In the VM context of a test, the default list of Node's modules contains regular expressions of another class.
  const environments = { ssr: { resolve: { builtins: [] } } }
  const config = await resolveConfig({ configFile: false, server, environments }, 'serve')
  const isServed = (path: string) => isFileServingAllowed(config, join(config.root, path))
  // The first path is ordinary source code, which shows that the list does not simply block
  // everything.
  const paths = ['src/main.tsx', '.data/keys.json', 'players/database/base/1/2', '.env.local', '.git/config']
  expect(paths.map(isServed)).toEqual([true, false, false, false, false])
})
