import type { Database } from '../openDatabase'

const service = { role: 'service_role' } as const
/** A timer takes no longer wait than this; it then finds nothing due and waits again. */
const LONGEST_TIMER_MS = 2 ** 31 - 1
const AGAIN_AFTER_MS = 60_000

/** Seeds a cup, or gives the fees back, as soon as its open round is over. Answers how to stop that. */
export async function seedTournaments(database: Database, now: () => number): Promise<() => void> {
  let timer: NodeJS.Timeout | undefined
  let isStopped = false

  /** When the next round ends; all that have ended are seeded. */
  async function seedDue(): Promise<number> {
    const [text] = await database.answer(
      service,
      `select json_agg(json_build_object('slug', event_slug, 'endsAtMs', extract(epoch from ends_at) * 1000))
      from public.tournament_events e where phase_key = 'open' and not exists (
        select from public.tournament_event_brackets b where b.event_slug = e.event_slug and b.phase_key = 'cup')`,
      [],
    )
    const waiting: { slug: string; endsAtMs: number }[] = JSON.parse(text ?? '[]')
    const isOver = ({ endsAtMs }: { endsAtMs: number }) => endsAtMs < now()
    for (const { slug } of waiting.filter(isOver)) {
      await database.answer(service, 'select public.server_tournament_seed_v1($1)', [slug])
    }
    return Math.min(...waiting.filter((event) => !isOver(event)).map(({ endsAtMs }) => endsAtMs + 1))
  }

  async function run(): Promise<void> {
    const nextAtMs = await seedDue().catch((cause: unknown) => {
      console.error('A tournament could not be seeded. The next try follows in a minute.', cause)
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
