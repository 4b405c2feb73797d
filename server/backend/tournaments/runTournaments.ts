import type { Database } from '../openDatabase'

const serviceCaller = { role: 'service_role' } as const
/**
 * Timers stop while the machine sleeps, and ignore changes of the system time. So the phases are checked at least this
 * often.
 */
const MAX_TIMER_MS = 5 * 60_000
const RETRY_AFTER_MS = 60_000

/**
 * The statement to run after each phase of a tournament. It can be repeated safely. `server_tournament_close_v1` pays
 * the prizes, or refunds the entry fees if the final was not played.
 */
const PHASE_END_CALLS = {
  open: 'select public.server_tournament_seed_v1($1)',
  final: 'select public.server_tournament_close_v1($1)',
}

type PendingPhase = { slug: string; phase: keyof typeof PHASE_END_CALLS; endsAtMs: number }

/**
 * Seeds the bracket of each tournament after its open round. After the final, pays the prizes or refunds the entry
 * fees. Returns a function that stops the timer.
 */
export async function runTournaments(database: Database, now: () => number): Promise<() => void> {
  let timer: NodeJS.Timeout | undefined
  let isStopped = false

  /** Runs all steps that are due, and returns the time of the next one. */
  async function runDueSteps(): Promise<number> {
    const pendingPhases = await readPendingPhases(database)
    const next = pendingPhases.filter(({ endsAtMs }) => endsAtMs >= now()).map(({ endsAtMs }) => endsAtMs + 1)
    for (const { slug, phase, endsAtMs } of pendingPhases) {
      if (endsAtMs >= now()) continue
      const [response] = await database.queryFirstRow(serviceCaller, PHASE_END_CALLS[phase], [slug])
      // The final may still be in progress. The step is then repeated later.
      if (!JSON.parse(response ?? '{}').ok) next.push(now() + RETRY_AFTER_MS)
    }
    return Math.min(...next)
  }

  async function run(): Promise<void> {
    const nextAtMs = await runDueSteps().catch((cause: unknown) => {
      console.error('A tournament could not go on. The next try follows in a minute.', cause)
      return now() + RETRY_AFTER_MS
    })
    if (isStopped || nextAtMs === Number.POSITIVE_INFINITY) return
    timer = setTimeout(run, Math.min(MAX_TIMER_MS, Math.max(1, nextAtMs - now())))
    timer.unref()
  }

  await run()
  return () => {
    isStopped = true
    clearTimeout(timer)
  }
}

async function readPendingPhases(database: Database): Promise<PendingPhase[]> {
  const [text] = await database.queryFirstRow(
    serviceCaller,
    `select json_agg(json_build_object(
      'slug', event_slug, 'phase', phase_key, 'endsAtMs', extract(epoch from ends_at) * 1000) order by ends_at)
    from public.tournament_events e
    where phase_key in ('open', 'final') and not exists (
      select from public.tournament_event_brackets b
      where b.event_slug = e.event_slug and b.phase_key = 'cup' and (e.phase_key = 'open' or b.closed_at is not null))`,
    [],
  )
  return JSON.parse(text ?? '[]') ?? []
}
