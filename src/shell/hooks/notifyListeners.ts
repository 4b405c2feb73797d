/**
 * Calls each listener. An error in one listener must not stop the others. It is thrown later, so that error reporting
 * still sees it.
 */
export function notifyListeners<Args extends unknown[]>(
  listeners: Iterable<(...args: Args) => void>,
  ...args: Args
): void {
  // Listeners may remove themselves, or add others.
  for (const listener of [...listeners]) {
    try {
      listener(...args)
    } catch (error) {
      queueMicrotask(() => {
        throw error
      })
    }
  }
}
