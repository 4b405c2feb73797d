/** One entry for each open overlay. The matches on this device are paused until there are no more entries. */
const pauseRequests = new Set<symbol>()
const listeners = new Set<() => void>()

/** Pauses the matches on this device until the returned function is called. */
export function pauseLocalMatches(): () => void {
  const request = Symbol('cover')
  const notifyListeners = () => {
    for (const listener of listeners) listener()
  }
  pauseRequests.add(request)
  notifyListeners()
  return () => {
    pauseRequests.delete(request)
    notifyListeners()
  }
}

export const areLocalMatchesPaused = () => pauseRequests.size > 0

/** Calls `listener` whenever an overlay is added or removed. */
export function onPauseChange(listener: () => void): () => void {
  listeners.add(listener)
  return () => {
    listeners.delete(listener)
  }
}
