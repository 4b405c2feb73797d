/*
 * Turns backend answers about purchases into values that the shop can show. The schemas replace
 * unusable fields with defaults, and the two functions build a refusal from either a reason sent
 * by the server or a call that failed.
 */
import * as v from 'valibot'
import { type ProcedureResult, speaksOfDatabase } from '../../shell/backend/procedure'
import { callFailedText } from '../../shell/backend/useBackendCall'

/** A failed purchase with its reason. After a network error the purchase may still have been made. */
export type Refusal<Reason extends string> = {
  readonly ok: false
  readonly reason: Reason | 'network_error'
  readonly message: string
}

/**
 * The text '12' becomes 12. The text 'abc' parses to NaN, fails the finite check and becomes 0.
 */
export const wholeNumber = v.fallback(
  v.pipe(
    v.union([v.number(), v.string()]),
    v.transform((given) => (typeof given === 'number' ? given : Number.parseInt(given, 10))),
    v.finite(),
  ),
  0,
)

export const verdict = { ok: v.fallback(v.boolean(), false), reason: v.fallback(v.string(), '') }

export function refused<Reason extends string>(
  texts: Readonly<Record<Reason, string>>,
  reason: string,
): Refusal<Reason> {
  // Object.hasOwn keeps inherited names such as 'toString' from passing as known reasons.
  const isKnown = (word: string): word is Reason => Object.hasOwn(texts, word)
  if (isKnown(reason)) return { ok: false, reason, message: texts[reason] }
  return { ok: false, reason: 'network_error', message: `Unexpected server reason: ${reason}` }
}

export function lost(
  name: string,
  { reason, error }: Extract<ProcedureResult<unknown>, { ok: false }>,
): Refusal<never> {
  // Messages about the database, empty ones and connection failures are replaced by a general
  // text.
  const own = reason === 'unreadable' ? `${name} returned no row` : error.message
  const message =
    reason === 'network' || reason === 'no-backend' || !own || speaksOfDatabase(own) ? callFailedText(reason) : own
  return { ok: false, reason: 'network_error', message }
}
