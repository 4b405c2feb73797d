type AuthError = { message: string; name?: string; status?: number } | null
type AuthRequest = () => Promise<{ error: AuthError }>

const RETRY_DELAY_MS = 1000

/** Returns false if the backend has decided about the request, so that repeating it cannot help. */
export function isTemporaryError(error: AuthError): boolean {
  if (error === null) return false
  const { name, status = 400 } = error
  // The client reports a lost connection as status 0, and a page from a gateway or a hotel's network as "unknown".
  return name === 'AuthUnknownError' || status === 0 || status === 429 || status >= 500
}

/**
 * Sends a request to the accounts service, and once more if no response has arrived. `beforeRepeat` restores what the
 * backend client deletes after an error. Returns the error of the last request.
 */
export async function sendTwice(request: AuthRequest, beforeRepeat = () => {}): Promise<AuthError> {
  try {
    const { error } = await request()
    if (!isTemporaryError(error)) return error
  } catch {
    // The connection is lost, or the client's code could not be loaded.
  }
  await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS))
  beforeRepeat()
  return (await request()).error
}
