/** Calls the listener when a visible page may be outdated: after the connection or the player has come back. */
export function onReturn(look: () => void): () => void {
  const lookIfSeen = () => {
    if (!document.hidden) look()
  }
  window.addEventListener('online', lookIfSeen)
  document.addEventListener('visibilitychange', lookIfSeen)
  return () => {
    window.removeEventListener('online', lookIfSeen)
    document.removeEventListener('visibilitychange', lookIfSeen)
  }
}
