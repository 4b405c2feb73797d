/** Calls whenever a page that is in sight may have missed something: its line is back, or the player is. */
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
