import { logError } from '../logError'
import type { Database } from '../openDatabase'

const INTERVAL_MS = 60_000

/** `docs/deploying.md` tells the operators of a hosted backend to schedule the same statements. */
export const TOURNAMENT_STATEMENTS = [
  `select server_tournament_seed_v1(event_slug) from tournament_events where phase_key = 'open';`,
  `select server_tournament_close_v1(event_slug) from tournament_events where phase_key = 'final';`,
]

/**
 * Seeds the cups whose open round has ended, and pays prizes and refunds after the final: now and once a minute. Returns
 * a function that stops the timer.
 */
export async function runTournaments(database: Database): Promise<() => void> {
  let isStopped = false

  async function runStatements() {
    for (const statement of TOURNAMENT_STATEMENTS) {
      await database.queryFirstRow({ role: 'service_role' }, statement, []).catch((cause: unknown) => {
        if (!isStopped) logError(cause, 'A tournament could not go on. The next try follows in a minute.')
      })
    }
  }

  await runStatements()
  const timer = setInterval(runStatements, INTERVAL_MS).unref()
  return () => {
    isStopped = true
    clearInterval(timer)
  }
}
