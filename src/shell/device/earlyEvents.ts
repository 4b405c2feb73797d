/**
 * Events that may fire before the components that handle them have loaded. The browser sends its install prompt only
 * once, and the first page can already unlock an achievement or a new rank.
 */
const EARLY_EVENTS = [
  'beforeinstallprompt',
  'velmora304-tier-promoted',
  'velmora304-achievement-unlocked',
  'kestani29-achievement-unlocked',
]

/**
 * Early events are replayed to the first listener, and to all that are added within this time after it, because
 * components load one after the other.
 */
const REPLAY_FOR_MS = 10_000

interface EarlyEvents {
  readonly events: Event[]
  readonly forget: () => void
  isReplayed: boolean
}

const earlyEvents = new Map<string, EarlyEvents>()

/** Starts to record the early events. Called by the page's first script. */
export function recordEarlyEvents() {
  for (const type of EARLY_EVENTS) {
    earlyEvents.get(type)?.forget()
    const events: Event[] = []
    const storeEvent = (event: Event) => {
      // Prevents the browser's own install banner.
      event.preventDefault()
      events.push(event)
    }
    window.addEventListener(type, storeEvent)
    const forget = () => {
      window.removeEventListener(type, storeEvent)
      earlyEvents.delete(type)
    }
    earlyEvents.set(type, { events, forget, isReplayed: false })
  }
}

/** Adds a window event listener. The listener also receives events that fired earlier, while the page was loading. */
export function addReplayingListener(type: string, listener: (event: Event) => void): () => void {
  const recordedEvents = earlyEvents.get(type)
  if (recordedEvents && !recordedEvents.isReplayed) {
    recordedEvents.isReplayed = true
    setTimeout(recordedEvents.forget, REPLAY_FOR_MS)
  }
  window.addEventListener(type, listener)
  recordedEvents?.events.forEach(listener)
  return () => window.removeEventListener(type, listener)
}
