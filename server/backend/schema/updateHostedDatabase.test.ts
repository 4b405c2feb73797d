import { spawn } from 'node:child_process'
import { createServer as createWebServer } from 'node:http'
import { type AddressInfo, createServer, type Server } from 'node:net'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect, it, onTestFinished } from 'vitest'
import { WebSocketServer } from 'ws'
import { LIVE_MESSAGES, openNewProject } from '../tests/hostedProject'
import { connectHostedDatabase } from './connectHostedDatabase'
import { createMessagesTable } from './createMessagesTable'

async function portOf(server: Server) {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  return (server.address() as AddressInfo).port
}

/** Starts a new hosted project that allows only private channels. */
async function startNewProject() {
  const pg = await openNewProject()
  await pg.exec('set role deployer')
  const database = createServer((socket) => {
    let answered = Promise.resolve()
    let received = Buffer.alloc(0)
    let isStarted = false
    socket.on('data', (bytes) => {
      received = Buffer.concat([received, bytes])
      // The database only accepts complete messages. Their length follows the type, which the first message does not have.
      for (;;) {
        const lengthAt = isStarted ? 1 : 0
        const end = received.length < 5 ? Number.POSITIVE_INFINITY : lengthAt + received.readInt32BE(lengthAt)
        if (received.length < end) return
        const message = received.subarray(0, end)
        received = received.subarray(end)
        isStarted = true
        answered = answered.then(async () => void socket.write(await pg.execProtocolRaw(message)))
      }
    })
  })

  let isUsed = false
  async function addLiveMessages() {
    if (isUsed) return
    isUsed = true
    for (const step of LIVE_MESSAGES) {
      await pg.exec(`set role postgres; ${step}; set role deployer`)
      await sleep(400)
    }
  }
  const sockets = new WebSocketServer({ noServer: true })
  const service = createWebServer().on('upgrade', (request, socket, head) => {
    if (!request.url?.includes('apikey=right')) return socket.end('HTTP/1.1 401 Unauthorized\r\n\r\n')
    sockets.handleUpgrade(request, socket, head, (client) =>
      client.on('message', async (text) => {
        const [joinRef, ref, topic, event, payload] = JSON.parse(String(text))
        if (event !== 'phx_join') return
        if (payload.config.private) await addLiveMessages()
        client.send(JSON.stringify([joinRef, ref, topic, 'phx_reply', { status: 'error', response: {} }]))
      }),
    )
  })
  return {
    pg,
    databaseUrl: `postgres://postgres:secret@127.0.0.1:${await portOf(database)}/postgres?sslmode=disable`,
    url: `http://127.0.0.1:${await portOf(service)}`,
  }
}

/** Returns what the command prints. */
function migrate(settings: Record<string, string>) {
  return new Promise<string>((resolve) => {
    const args = ['--import', 'tsx', 'server/backend/schema/updateHostedDatabase.ts']
    const command = spawn(process.execPath, args, { env: { ...process.env, ...settings } })
    let output = ''
    for (const stream of [command.stdout, command.stderr]) stream.on('data', (text) => (output += text))
    command.on('close', () => resolve(output))
  })
}

it('waits for the table of live messages, which a new project creates for its first client', async () => {
  const { pg, databaseUrl, url } = await startNewProject()
  const sql = connectHostedDatabase(databaseUrl)
  await expect(createMessagesTable(sql)).rejects.toThrow('Add VITE_BACKEND_URL and VITE_BACKEND_PUBLISHABLE_KEY')
  await expect(createMessagesTable(sql, url, 'wrong')).rejects.toThrow('does not accept the key')
  await sql.end()

  const settings = { DATABASE_URL: databaseUrl, VITE_BACKEND_URL: `${url}/`, VITE_BACKEND_PUBLISHABLE_KEY: 'right' }
  expect(await migrate(settings)).toContain('Applied 1000_baseline.sql')
  const { rows } = await pg.query("select from pg_policies where schemaname = 'realtime' and tablename = 'messages'")
  expect(rows).toHaveLength(2)
  expect(await migrate({ DATABASE_URL: databaseUrl })).toBe('The database is up to date.\n')
})

it.each([
  [{ DATABASE_URL: 'postgres://user:pass/word@host/postgres' }, /^The database was not changed, .* cannot be reached/],
  [{ DATABASE_URL: 'postgres://user:word@127.0.0.1/postgres?sslrootcert=/none' }, /^DATABASE_URL cannot be used/],
  [
    { DATABASE_URL: 'postgres://user:word@127.0.0.1/postgres', VITE_BACKEND_URL: 'cards.test' },
    /^VITE_BACKEND_URL has/,
  ],
])('says what to change, without the password: %j', async (settings, sentence) => {
  const output = await migrate(settings)
  expect(output).toMatch(sentence)
  expect(output).not.toMatch(/word@|user:pass|\n +at /)
})
