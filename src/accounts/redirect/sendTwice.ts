import type { AuthError } from '../session/requestAccounts'

const RETRY_DELAY_MS = 1000

export const LOST_CONNECTION: AuthError = { message: 'Failed to fetch', status: 0 }

/** Returns false if the backend has decided about the request, so that repeating it cannot help. */
export function isTemporaryError(error: AuthError | null): boolean {
  if (error === null) return false
  const { name, status = 400 } = error
  // The client reports a lost connection as status 0, and a page from a gateway or a hotel's network as "unknown".
  return name === 'AuthUnknownError' || status === 0 || status === 429 || status >= 500
}

/** Sends a request to the accounts service, and once more if no response has arrived. Returns the last response. */
export async function sendTwice<T extends { error: AuthError | null }>(request: () => Promise<T>): Promise<T> {
  try {
    const response = await request()
    if (!isTemporaryError(response.error)) return response
  } catch {
    // The connection is lost, or the client's code could not be loaded.
  }
  await new Promise((resolve) => setTimeout(resolve, RETRY_DELAY_MS))
  return request()
}
