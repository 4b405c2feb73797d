import { setTimeout as sleep } from 'node:timers/promises'
import { createClient } from '@supabase/supabase-js'
import type { Sql } from 'postgres'
import { WebSocket } from 'ws'

const TIMEOUT_MS = 60_000

/**
 * A new hosted project has no table for live messages. Its service creates this table, `realtime.messages`, only when the
 * first client joins a channel. This function therefore joins one, and waits for the table. It throws an error text for
 * operators if there is still no table afterwards.
 */
export async function createMessagesTable(sql: Sql, url?: string, key?: string): Promise<void> {
  if ((await readTableState(sql)) === 'complete') return
  const reason = url && key ? await joinChannel(sql, url, key) : NO_SETTINGS
  // Old versions of the service never complete the table, but it can be used.
  if ((await readTableState(sql)) === 'missing')
    throw new Error(
      `Its project has no table for live messages yet, and only creates it for the first client.\n${reason}`,
    )
}

/**
 * The service creates the table in several steps, and replaces it in one of them. After the last step, the table has
 * partitions. They are deleted in a project that has not been used for days, but its schema was already applied then.
 */
async function readTableState(sql: Sql): Promise<'missing' | 'incomplete' | 'complete'> {
  const [table] = await sql`
    select to_regclass('internal.procedures') is not null
      or exists (select from pg_inherits where inhparent = oid) as is_complete
    from pg_class where relname = 'messages' and relnamespace = to_regnamespace('realtime')`
  if (!table) return 'missing'
  return table.is_complete ? 'complete' : 'incomplete'
}

/** Returns why the table is not complete. */
async function joinChannel(sql: Sql, url: string, key: string): Promise<string> {
  console.log('Waiting until the project has created its table for live messages…')
  const { realtime } = createClient(url, key, {
    auth: { autoRefreshToken: false, persistSession: false },
    // Node has no WebSocket of its own before version 22.
    realtime: { transport: WebSocket as never },
  })
  let error = 'It did not answer.'
  // Some projects allow only private channels. They refuse this client, too, but only after they have created the table.
  for (const isPrivate of [false, true])
    realtime.channel(`first-${isPrivate}`, { config: { private: isPrivate } }).subscribe((_status, refusal) => {
      const { cause } = refusal ?? {}
      // For a failed connection, the cause is an event with a message.
      if (refusal) error = (cause as { message?: string } | undefined)?.message ?? refusal.message
    })
  try {
    const endsAt = Date.now() + TIMEOUT_MS
    while (Date.now() < endsAt && (await readTableState(sql)) !== 'complete') {
      if (/response: 40[13]/.test(error)) return wrongKey(url)
      await sleep(300)
    }
    return noTable(url, error)
  } finally {
    await realtime.disconnect()
  }
}

const NO_SETTINGS = `Add VITE_BACKEND_URL and VITE_BACKEND_PUBLISHABLE_KEY to .env.local, so that this command can be that client.
Then run it again.`

const wrongKey = (url: string) => `This command could not be that client, because ${url}
does not accept the key in VITE_BACKEND_PUBLISHABLE_KEY. Correct it, and run this command again.`

const noTable = (url: string, error: string) => `This command tried to be that client at ${url}: ${error}
Check that VITE_BACKEND_URL and DATABASE_URL belong to the same project, and run this command again.
If that does not help, open "Realtime", "Inspector" in the project's dashboard, and join any channel there first.`
