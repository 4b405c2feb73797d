/**
 * Calls the listener when the device is online again and when the player returns to the page, which may then be
 * outdated.
 */
export function onReconnectOrReturn(listener: () => void): () => void {
  const callIfVisible = () => {
    if (!document.hidden) listener()
  }
  window.addEventListener('online', callIfVisible)
  document.addEventListener('visibilitychange', callIfVisible)
  return () => {
    window.removeEventListener('online', callIfVisible)
    document.removeEventListener('visibilitychange', callIfVisible)
  }
}
