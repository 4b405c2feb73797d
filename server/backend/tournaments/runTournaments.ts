import type { Database } from '../openDatabase'

const service = { role: 'service_role' } as const
/** A timer stands still while its machine sleeps, and hears of no clock that is set anew: so it looks now and then. */
const LONGEST_TIMER_MS = 5 * 60_000
const AGAIN_AFTER_MS = 60_000

/** What each phase of an event ends with. Both may be called again, and the second gives back what nobody played for. */
const STEPS = {
  open: 'select public.server_tournament_seed_v1($1)',
  final: 'select public.server_tournament_close_v1($1)',
}

type Waiting = { slug: string; phase: keyof typeof STEPS; endsAtMs: number }

/** Seeds a cup as soon as its open round is over, and pays or cancels it after its final. Answers how to stop that. */
export async function runTournaments(database: Database, now: () => number): Promise<() => void> {
  let timer: NodeJS.Timeout | undefined
  let isStopped = false

  /** When there is something to do again; all that is due by now is done. */
  async function takeSteps(): Promise<number> {
    const waiting = await readWaiting(database)
    const next = waiting.filter(({ endsAtMs }) => endsAtMs >= now()).map(({ endsAtMs }) => endsAtMs + 1)
    for (const { slug, phase, endsAtMs } of waiting) {
      if (endsAtMs >= now()) continue
      const [answer] = await database.answer(service, STEPS[phase], [slug])
      // It may be a final that is still being played.
      if (!JSON.parse(answer ?? '{}').ok) next.push(now() + AGAIN_AFTER_MS)
    }
    return Math.min(...next)
  }

  async function run(): Promise<void> {
    const nextAtMs = await takeSteps().catch((cause: unknown) => {
      console.error('A tournament could not go on. The next try follows in a minute.', cause)
      return now() + AGAIN_AFTER_MS
    })
    if (isStopped || nextAtMs === Number.POSITIVE_INFINITY) return
    timer = setTimeout(run, Math.min(LONGEST_TIMER_MS, Math.max(1, nextAtMs - now())))
    timer.unref()
  }

  await run()
  return () => {
    isStopped = true
    clearTimeout(timer)
  }
}

async function readWaiting(database: Database): Promise<Waiting[]> {
  const [text] = await database.answer(
    service,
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
