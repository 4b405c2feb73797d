import { mkdtemp, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createClient } from '@supabase/supabase-js'
import { WebSocket } from 'ws'
import { deleteData } from '../dataFolder'
import { openKeys } from './auth/keys'
import { createTokens } from './auth/tokens'
import { createBackend } from './backend'
import type { RealtimeSettings } from './realtime/realtimeSettings'

/** Shorter times than on hosted backends, so that tests are fast. */
const REALTIME_SETTINGS = {
  refusalDelayMs: 100,
  rowChangesDelayMs: 100,
  presenceUpdates: { count: 5, withinMs: 1000 },
  presenceDelayMs: 20,
}

// Node has no WebSocket of its own before version 22.
Object.assign(globalThis, { WebSocket })

/** Starts a backend on a free port. Its clients have the same settings as those of the pages. */
export async function startTestBackend(
  options: { dataDir?: string; fresh?: boolean; realtimeSettings?: Partial<RealtimeSettings> } = {},
) {
  const dataDir = options.dataDir ?? (await mkdtemp(join(tmpdir(), 'backend-')))
  if (options.fresh) await deleteData(dataDir)
  const backend = await createBackend({
    dataDir,
    isEmpty: true,
    realtimeSettings: { ...REALTIME_SETTINGS, ...options.realtimeSettings },
  })
  const web = createServer(backend.handle).on('upgrade', backend.upgrade)
  web.keepAliveTimeout = 65_000
  await new Promise<void>((resolve) => web.listen(0, '127.0.0.1', resolve))
  const ip = web.address()
  const origin = `http://127.0.0.1:${typeof ip === 'object' ? ip?.port : ''}`

  function newClient(key = 'local') {
    const storedItems = new Map<string, string>()
    return createClient(`${origin}/backend`, key, {
      auth: {
        flowType: 'pkce',
        autoRefreshToken: false,
        storage: {
          getItem: (name) => storedItems.get(name) ?? null,
          setItem: (name, value) => void storedItems.set(name, value),
          removeItem: (name) => void storedItems.delete(name),
        },
      },
    })
  }

  const serviceKey = async () => (await openKeys(dataDir)).serviceKey

  async function stop() {
    web.closeAllConnections()
    web.close()
    await backend.close()
  }

  return {
    backend,
    origin,
    dataDir,
    newClient,
    /** Creates an account. Its public name is the part of `name` before an underscore. */
    async newPlayer(name: string) {
      const client = newClient()
      const { data, error } = await client.auth.signUp({
        email: `${name}@example.com`,
        password: 'long enough',
        options: { data: { chosen_name: name.charAt(0).toUpperCase() + name.slice(1).replace(/_.*/, '') } },
      })
      if (!data.user || !data.session) throw error ?? new Error('No session')
      return { client, id: data.user.id, token: data.session.access_token }
    },
    /** Returns a copy of an access token that expires after some seconds. */
    async shortToken({ token }: { token: string }, seconds: number) {
      const tokens = createTokens((await openKeys(dataDir)).tokenSecret, Date.now)
      return tokens.sign({ ...tokens.read(token), role: 'authenticated', exp: Date.now() / 1000 + seconds })
    },
    serviceKey,
    async newestMessage(): Promise<{ to: string; link?: string; code?: string }> {
      const response = await fetch(`${origin}/backend/outbox`, { headers: { apikey: await serviceKey() } })
      const messages: { to: string; link?: string; code?: string }[] = await response.json()
      return messages[0] ?? { to: 'nobody' }
    },
    stop,
    /** Stops the backend and deletes its data. */
    async close() {
      await stop()
      await rm(dataDir, { recursive: true })
    },
  }
}

export type TestBackend = Awaited<ReturnType<typeof startTestBackend>>
