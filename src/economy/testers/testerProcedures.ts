/*
 * Wraps the four backend procedures for testers and turns their responses into small result types
 * that callers can branch on. The two checks answer whether the user is a tester; the two grant
 * procedures return a row, validated by a lenient schema that replaces missing or odd fields with
 * defaults. A refusal with the not-a-tester code is treated as a regular answer rather than as a
 * failure, in both the checks and the grants.
 */
import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

/** Schema of a number. The backend may send large numbers as strings. */
const numberColumn = v.optional(
  v.pipe(
    v.unknown(),
    v.transform((value) => Number(value) || 0),
  ),
  0,
)
/**
 * Only the literal `true` counts. The string "true", the number 1 and a missing field all become
 * false, so an unclear response does not pass for a grant.
 */
const booleanField = v.optional(
  v.pipe(
    v.unknown(),
    v.transform((value) => value === true),
  ),
  false,
)
const text = v.fallback(v.string(), '')
const nullableText = v.fallback(v.nullable(v.string()), null)

/**
 * A partial row is accepted: a `coins_balance` of "100000" becomes 100000, and a missing
 * `gems_balance` becomes 0. A zero can therefore also mean that the backend sent no usable number.
 */
const testerWalletSchema = v.object({
  user_id: text,
  is_tester: booleanField,
  coins_balance: numberColumn,
  gems_balance: numberColumn,
  xp_total: numberColumn,
  target_coins: numberColumn,
  grant_applied: booleanField,
  coins_granted: numberColumn,
  balance_before: numberColumn,
  balance_after: numberColumn,
})
const closedTestGrantSchema = v.object({
  user_id: text,
  is_tester: booleanField,
  grant_applied: booleanField,
  coins_granted: numberColumn,
  coins_balance: numberColumn,
  balance_before: numberColumn,
  balance_after: numberColumn,
  granted_at: nullableText,
  audit_label: nullableText,
})

export type TesterWalletRow = v.InferOutput<typeof testerWalletSchema>
export type ClosedTestGrantRow = v.InferOutput<typeof closedTestGrantSchema>

/**
 * `ok` tells whether the question was answered, not whether the user is a tester. Read `isTester`
 * only after checking `ok`.
 */
export type TesterCheck = { ok: true; isTester: boolean } | { ok: false; reason: string; errorCode?: string }
export type TesterGrant<Row> =
  | { ok: true; row: Row }
  | { ok: false; kind: 'not_tester' }
  | { ok: false; kind: 'error'; reason: string; errorCode?: string }

/** Error code for users who are not on the list of testers. */
const NOT_TESTER_CODE = '42501'

const testerErrorText = (error: unknown, fallback: string): string =>
  typeof error === 'object' &&
  error !== null &&
  'message' in error &&
  typeof error.message === 'string' &&
  error.message
    ? error.message
    : fallback

/**
 * The schema accepts any value, so the strict comparison with `true` decides. Any other successful
 * response, including null or an object, means that the user is not a tester.
 */
async function check(name: string, client?: ProcedureClient): Promise<TesterCheck> {
  const result = await callProcedure(name, {}, v.unknown(), { client, resultShape: 'whole' })
  if (result.ok) return { ok: true, isTester: result.value === true }
  if (result.error.code === NOT_TESTER_CODE) return { ok: true, isTester: false }
  return { ok: false, reason: testerErrorText(result.error, 'Tester check failed'), errorCode: result.error.code }
}

/**
 * Maps a procedure's result to one of three outcomes. The not-a-tester code is tested before the
 * error texts, so such users never see an error message. An unreadable payload gets its own text;
 * other errors show the backend's message, or `fallback` if that is missing or empty.
 */
function toTesterGrant<Row>(result: ProcedureResult<Row>, unexpectedText: string, fallback: string): TesterGrant<Row> {
  if (result.ok) return { ok: true, row: result.value }
  if (result.error.code === NOT_TESTER_CODE) return { ok: false, kind: 'not_tester' }
  const reason = result.reason === 'unreadable' ? unexpectedText : testerErrorText(result.error, fallback)
  return { ok: false, kind: 'error', reason, errorCode: result.error.code }
}

export const checkInternalTester = (client?: ProcedureClient) => check('is_internal_tester_v1', client)
export const checkClosedTester = (client?: ProcedureClient) => check('is_closed_tester_v1', client)

/** Refills an internal tester's wallet. */
export const ensureInternalTesterWallet = async (client?: ProcedureClient): Promise<TesterGrant<TesterWalletRow>> =>
  toTesterGrant(
    await callProcedure('ensure_internal_tester_wallet_v1', {}, testerWalletSchema, { client }),
    'Tester wallet RPC returned an unexpected payload',
    'Tester wallet refresh failed',
  )

/** Claims a closed tester's coins, which the backend grants only once. */
export const claimClosedTestGrant = async (client?: ProcedureClient): Promise<TesterGrant<ClosedTestGrantRow>> =>
  toTesterGrant(
    await callProcedure('claim_closed_test_grant_v1', {}, closedTestGrantSchema, { client }),
    'Closed-test grant RPC returned an unexpected payload',
    'Closed-test grant claim failed',
  )
