import { isRecord } from './backend'
import { isNetworkFailure } from './procedure'

/** What a service of the backend throws: a code for the program, a message that players may read. */
export class ServiceError<Code extends string = string> extends Error {
  readonly code: Code

  /** The cause is the backend's own error, for whoever looks for the reason; it is never shown. */
  constructor(code: Code, message: string, cause?: unknown) {
    super(message, { cause })
    this.code = code
  }
}

/** Tells a lost connection from everything else that the backend, or the way to it, reports. */
export const connectionCode = (error: unknown): 'network_error' | 'unknown' =>
  isRecord(error) && typeof error.message === 'string' && isNetworkFailure(error.message) ? 'network_error' : 'unknown'
