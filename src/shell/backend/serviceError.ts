import { isRecord } from './backend'
import { isNetworkFailure } from './procedure'

/** An error with a code for the program and a message for players. */
export class ServiceError<Code extends string = string> extends Error {
  readonly code: Code

  /** `cause` is the backend's original error, for debugging only. */
  constructor(code: Code, message: string, cause?: unknown) {
    super(message, { cause })
    this.code = code
  }
}

/** Returns "network_error" if the connection was lost, otherwise "unknown". */
export const connectionCode = (error: unknown): 'network_error' | 'unknown' =>
  isRecord(error) && typeof error.message === 'string' && isNetworkFailure(error.message) ? 'network_error' : 'unknown'
