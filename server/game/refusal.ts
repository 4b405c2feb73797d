/*
 * Turns a refusal reason into a thrown error or an `ERROR` frame, both with the same text from
 * `REFUSALS`.
 */
import { REFUSALS, type RefusalReason } from '../../src/engine/wire/refusals'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'

/** The error of a rejected request. Thrown before anything has been changed. */
export class Refusal extends Error {
  readonly reason: RefusalReason

  constructor(reason: RefusalReason) {
    super(REFUSALS[reason])
    this.reason = reason
  }
}

/**
 * Throws on any falsy value, including 0 and an empty string. After it returns, TypeScript treats
 * the condition as true.
 */
export function demand(condition: unknown, otherwise: RefusalReason): asserts condition {
  if (!condition) throw new Refusal(otherwise)
}

export function refusalFrame(requestId: string, reason: RefusalReason): ServerFrame {
  return { type: 'ERROR', requestId, reason, error: REFUSALS[reason] }
}
