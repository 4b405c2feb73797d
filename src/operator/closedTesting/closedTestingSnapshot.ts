/*
 * Requests the closed testing cohort from the backend and validates the response against a schema,
 * from which the exported types are derived. Validation has two levels: a wrong top-level field
 * rejects the response, while an unreadable roster or day row is dropped and the others are kept.
 */
import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'
import { readableRows } from '../readableRows'

/**
 * Serves both as the runtime check and as the source of the type. A verdict added here must also
 * get an entry in VERDICTS, or that table no longer compiles.
 */
const COHORT_VERDICTS = ['healthy', 'below_quota', 'at_risk', 'no_cohort'] as const
export type CohortVerdict = (typeof COHORT_VERDICTS)[number]

const finiteNumber = v.pipe(v.number(), v.finite())
/**
 * The optional default covers a missing number and the fallback covers an invalid one; both give
 * 0, so the row survives.
 */
const numberOrZero = v.fallback(v.optional(finiteNumber, 0), 0)
const nullableText = v.fallback(v.nullish(v.string(), null), null)

const testerSchema = v.object({
  user_id: v.string(),
  email: v.string(),
  signed_up_on: v.string(),
  last_active_at: nullableText,
  last_active_day: nullableText,
  matches_completed: numberOrZero,
  economy_events: numberOrZero,
  provider: nullableText,
})
/**
 * Bad ids are removed one by one, so ['a', 7] becomes ['a']. A missing or unusable list counts as
 * a day without activity.
 */
const daySchema = v.object({
  day: v.string(),
  active_user_ids: v.fallback(v.optional(readableRows(v.string()), []), []),
})
const snapshotSchema = v.object({
  window_days: finiteNumber,
  window_start: v.string(),
  window_end: v.string(),
  min_cohort: finiteNumber,
  generated_at: v.string(),
  cohort_size: finiteNumber,
  active_today_count: finiteNumber,
  at_risk_count: finiteNumber,
  verdict: v.picklist(COHORT_VERDICTS),
  roster: readableRows(testerSchema),
  day_grid: readableRows(daySchema),
})

/** Activity of the linked testers, as recorded by the backend. */
export type ClosedTestingSnapshot = v.InferOutput<typeof snapshotSchema>
export type CohortRosterEntry = v.InferOutput<typeof testerSchema>
export type CohortDay = v.InferOutput<typeof daySchema>

export const COHORT_WINDOW_DAYS = 14
const TIMEOUT_MS = 12_000

export const fetchClosedTestingCohort = (client?: ProcedureClient): Promise<ProcedureResult<ClosedTestingSnapshot>> =>
  callProcedure('closed_testing_cohort_v1', { p_window_days: COHORT_WINDOW_DAYS }, snapshotSchema, {
    client,
    resultShape: 'whole',
    timeoutMs: TIMEOUT_MS,
  })
