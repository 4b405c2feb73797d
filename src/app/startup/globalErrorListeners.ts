type Options = { captureException: (error: Error) => void; target?: EventTarget }

/**
 * Calls `captureException` with every uncaught error and unhandled rejection. Returns a function that removes the
 * listeners.
 */
export function installGlobalErrorListeners({ captureException, target }: Options): () => void {
  const on = target ?? (typeof window === 'undefined' ? undefined : window)
  if (!on) return () => {}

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
  on.addEventListener('error', onError)
  on.addEventListener('unhandledrejection', onRejection)
  return () => {
    on.removeEventListener('error', onError)
    on.removeEventListener('unhandledrejection', onRejection)
  }
}
