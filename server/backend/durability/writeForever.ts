// Started by the test beside it, which kills it in the middle of its work.
import { openDatabase } from '../openDatabase'

const database = await openDatabase({ dataDir: process.argv[2] })
const session = process.argv[3] ?? ''
for (let n = 1; ; n += 1) {
  const values = [session, String(n), 'x'.repeat((n * 997) % 1000)]
  await database.answer(
    { role: 'anon' },
    `insert into public.client_quality_events (session_id, event_kind, latency_ms, error_message, app_version, platform)
    values ($1, 'ws_drop', $2, $3, '1', 'web')`,
    values,
  )
  // Printed only once the database has answered.
  process.stdout.write(`${n}\n`)
}
