/*
 * Turns an error code into an exception or an `ERROR` reply, both with the text that `ERROR_TEXTS`
 * holds for it.
 */
import { ERROR_TEXTS, type ErrorCode } from '../../src/engine/wire/errorCodes'
import type { ServerFrame } from '../../src/engine/wire/serverFrames'

/** The error of a rejected request. Thrown before anything has been changed. */
export class RequestError extends Error {
  readonly reason: ErrorCode

  constructor(reason: ErrorCode) {
    super(ERROR_TEXTS[reason])
    this.reason = reason
  }
}

/**
 * Also narrows types: after `ensure(seated && isOwn, 'notSeated')`, the caller can use `seated`
 * without a null check.
 */
export function ensure(condition: unknown, errorCode: ErrorCode): asserts condition {
  if (!condition) throw new RequestError(errorCode)
}

export function errorFrame(requestId: string, reason: ErrorCode): ServerFrame {
  return { type: 'ERROR', requestId, reason, error: ERROR_TEXTS[reason] }
}
