/** Calls the listener when a visible page may be outdated: after the connection or the player has come back. */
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
