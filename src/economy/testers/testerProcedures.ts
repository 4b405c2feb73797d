import * as v from 'valibot'
import { callProcedure, type ProcedureClient, type ProcedureResult } from '../../shell/backend/procedure'

/** The backend may send large numbers as strings. */
const figure = v.optional(
  v.pipe(
    v.unknown(),
    v.transform((value) => Number(value) || 0),
  ),
  0,
)
const isTrue = v.optional(
  v.pipe(
    v.unknown(),
    v.transform((value) => value === true),
  ),
  false,
)
const text = v.fallback(v.string(), '')
const textOrNone = v.fallback(v.nullable(v.string()), null)

const testerWalletSchema = v.object({
  user_id: text,
  is_tester: isTrue,
  coins_balance: figure,
  gems_balance: figure,
  xp_total: figure,
  target_coins: figure,
  grant_applied: isTrue,
  coins_granted: figure,
  balance_before: figure,
  balance_after: figure,
})
const closedTestGrantSchema = v.object({
  user_id: text,
  is_tester: isTrue,
  grant_applied: isTrue,
  coins_granted: figure,
  coins_balance: figure,
  balance_before: figure,
  balance_after: figure,
  granted_at: textOrNone,
  audit_label: textOrNone,
})

export type TesterWalletRow = v.InferOutput<typeof testerWalletSchema>
export type ClosedTestGrantRow = v.InferOutput<typeof closedTestGrantSchema>

export type TesterCheck = { ok: true; isTester: boolean } | { ok: false; reason: string; errorCode?: string }
export type TesterGrant<Row> =
  | { ok: true; row: Row }
  | { ok: false; kind: 'not_tester' }
  | { ok: false; kind: 'error'; reason: string; errorCode?: string }

/** Error code for users who are not on the list of testers. */
const NOT_TESTER = '42501'

const testerErrorText = (error: unknown, fallback: string): string =>
  typeof error === 'object' &&
  error !== null &&
  'message' in error &&
  typeof error.message === 'string' &&
  error.message
    ? error.message
    : fallback

async function check(name: string, client?: ProcedureClient): Promise<TesterCheck> {
  const answer = await callProcedure(name, {}, v.unknown(), { client, answer: 'whole' })
  if (answer.ok) return { ok: true, isTester: answer.value === true }
  if (answer.error.code === NOT_TESTER) return { ok: true, isTester: false }
  return { ok: false, reason: testerErrorText(answer.error, 'Tester check failed'), errorCode: answer.error.code }
}

function grantOf<Row>(answer: ProcedureResult<Row>, unexpected: string, otherwise: string): TesterGrant<Row> {
  if (answer.ok) return { ok: true, row: answer.value }
  if (answer.error.code === NOT_TESTER) return { ok: false, kind: 'not_tester' }
  const reason = answer.reason === 'unreadable' ? unexpected : testerErrorText(answer.error, otherwise)
  return { ok: false, kind: 'error', reason, errorCode: answer.error.code }
}

export const checkInternalTester = (client?: ProcedureClient) => check('is_internal_tester_v1', client)
export const checkClosedTester = (client?: ProcedureClient) => check('is_closed_tester_v1', client)

/** Refills an internal tester's wallet. */
export const ensureInternalTesterWallet = async (client?: ProcedureClient): Promise<TesterGrant<TesterWalletRow>> =>
  grantOf(
    await callProcedure('ensure_internal_tester_wallet_v1', {}, testerWalletSchema, { client }),
    'Tester wallet RPC returned an unexpected payload',
    'Tester wallet refresh failed',
  )

/** Claims a closed tester's coins, which the backend grants only once. */
export const claimClosedTestGrant = async (client?: ProcedureClient): Promise<TesterGrant<ClosedTestGrantRow>> =>
  grantOf(
    await callProcedure('claim_closed_test_grant_v1', {}, closedTestGrantSchema, { client }),
    'Closed-test grant RPC returned an unexpected payload',
    'Closed-test grant claim failed',
  )
