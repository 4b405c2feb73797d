import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { readableRows } from '../readableRows'

const COHORT_VERDICTS = ['healthy', 'below_quota', 'at_risk', 'no_cohort'] as const
export type CohortVerdict = (typeof COHORT_VERDICTS)[number]

const figure = v.pipe(v.number(), v.finite())
const figureOrZero = v.fallback(v.optional(figure, 0), 0)
const textOrNone = v.fallback(v.nullish(v.string(), null), null)

const testerSchema = v.object({
  user_id: v.string(),
  email: v.string(),
  signed_up_on: v.string(),
  last_active_at: textOrNone,
  last_active_day: textOrNone,
  matches_completed: figureOrZero,
  economy_events: figureOrZero,
  provider: textOrNone,
})
const daySchema = v.object({
  day: v.string(),
  active_user_ids: v.fallback(v.optional(readableRows(v.string()), []), []),
})
const snapshotSchema = v.object({
  window_days: figure,
  window_start: v.string(),
  window_end: v.string(),
  min_cohort: figure,
  generated_at: v.string(),
  cohort_size: figure,
  active_today_count: figure,
  at_risk_count: figure,
  verdict: v.picklist(COHORT_VERDICTS),
  roster: readableRows(testerSchema),
  day_grid: readableRows(daySchema),
})

/** Activity of the linked testers, as recorded by the backend. */
export type ClosedTestingSnapshot = v.InferOutput<typeof snapshotSchema>
export type CohortRosterEntry = v.InferOutput<typeof testerSchema>
export type CohortDay = v.InferOutput<typeof daySchema>

export const COHORT_WINDOW_DAYS = 14
const PATIENCE_MS = 12_000

export const fetchClosedTestingCohort = (client?: ProcedureClient): Promise<ProcedureResult<ClosedTestingSnapshot>> =>
  callProcedure('closed_testing_cohort_v1', { p_window_days: COHORT_WINDOW_DAYS }, snapshotSchema, {
    client,
    answer: 'whole',
    patienceMs: PATIENCE_MS,
  })
