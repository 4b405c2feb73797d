import { createStore } from '../../shell/hooks/store'

/** One entry for each open overlay. The matches on this device are paused until there are no more entries. */
const pauseRequests = createStore<readonly symbol[]>([])

/** Pauses the matches on this device until the returned function is called. */
export function pauseLocalMatches(): () => void {
  const request = Symbol('overlay')
  pauseRequests.write([...pauseRequests.read(), request])
  return () => pauseRequests.write(pauseRequests.read().filter((other) => other !== request))
}

export const areLocalMatchesPaused = () => pauseRequests.read().length > 0

/** Calls `listener` whenever an overlay is added or removed. */
export const onPauseChange = pauseRequests.subscribe
