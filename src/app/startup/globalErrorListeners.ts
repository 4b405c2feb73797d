type Options = { captureException: (error: Error) => void; target?: EventTarget }

/**
 * Calls `captureException` with every uncaught error and unhandled rejection. Returns a function that removes the
 * listeners.
 */
export function installGlobalErrorListeners({ captureException, target }: Options): () => void {
  const eventTarget = target ?? (typeof window === 'undefined' ? undefined : window)
  if (!eventTarget) return () => {}

  const hand = (thrown: unknown, message: unknown, fallback: string) => {
    const text = typeof message === 'string' && message !== '' ? message : fallback
    try {
      captureException(thrown instanceof Error ? thrown : new Error(text))
    } catch {
      // Errors are ignored, because throwing one here would call this handler again.
    }
  }
  const onError = (event: Event) => {
    const { error, message } = event as ErrorEvent
    hand(error, message, 'window.onerror (no message)')
  }
  const onRejection = (event: Event) => {
    const { reason } = event as PromiseRejectionEvent
    hand(reason, reason, 'unhandledrejection (non-Error reason)')
  }
  eventTarget.addEventListener('error', onError)
  eventTarget.addEventListener('unhandledrejection', onRejection)
  return () => {
    eventTarget.removeEventListener('error', onError)
    eventTarget.removeEventListener('unhandledrejection', onRejection)
  }
}
