/*
 * Reads the fields of purchase results and turns failures into errors with a message for the
 * player. A reason known to the caller keeps its code and text; unknown reasons and failed
 * requests become 'network_error', so callers handle one fallback code.
 */
import * as v from 'valibot'
import { isDatabaseMessage, type ProcedureResult } from '../../shell/backend/procedure'
import { callFailedText } from '../../shell/backend/useBackendCall'

/** A failed purchase with its reason. After a network error the purchase may still have been made. */
export type ShopError<Reason extends string> = {
  readonly ok: false
  readonly reason: Reason | 'network_error'
  readonly message: string
}

/** The result of a purchase during which somebody else has signed in. */
export const OTHER_PLAYER_ERROR = {
  ok: false,
  message: 'Somebody else has signed in. The purchase belongs to the former account.',
} as const

export const wholeNumber = v.fallback(
  v.pipe(
    v.union([v.number(), v.string()]),
    v.transform((value) => (typeof value === 'number' ? value : Number.parseInt(value, 10))),
    v.finite(),
  ),
  0,
)

/**
 * An `ok` that is not a boolean counts as false, so an unclear answer is not taken for a
 * successful purchase.
 */
export const resultFields = { ok: v.fallback(v.boolean(), false), reason: v.fallback(v.string(), '') }

export function toShopError<Reason extends string>(
  texts: Readonly<Record<Reason, string>>,
  reason: string,
): ShopError<Reason> {
  // Checks own keys only, since `in` would also accept inherited names such as 'constructor'.
  const isKnownReason = (code: string): code is Reason => Object.hasOwn(texts, code)
  if (isKnownReason(reason)) return { ok: false, reason, message: texts[reason] }
  return { ok: false, reason: 'network_error', message: `Unexpected server reason: ${reason}` }
}

/**
 * Returns ShopError<never>, whose only reason is 'network_error', so the result fits the error
 * type of any purchase.
 */
export function failedRequestError(
  name: string,
  { reason, error }: Extract<ProcedureResult<unknown>, { ok: false }>,
): ShopError<never> {
  const backendMessage = reason === 'unreadable' ? `${name} returned no row` : error.message
  // The backend's own message is shown only if it is not empty and not a database message.
  const message =
    reason === 'network' || reason === 'no-backend' || !backendMessage || isDatabaseMessage(backendMessage)
      ? callFailedText(reason)
      : backendMessage
  return { ok: false, reason: 'network_error', message }
}
