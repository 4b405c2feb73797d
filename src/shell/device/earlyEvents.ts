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
 * Components load one after the other. After the first listener has been added, early events are also replayed to
 * listeners that are added within this time.
 */
const LATECOMERS_MS = 10_000

interface EarlyEvents {
  readonly events: Event[]
  readonly forget: () => void
  isHeard: boolean
}

const kept = new Map<string, EarlyEvents>()

/** Called by the page's first script. */
export function keepEarlyEvents() {
  for (const type of EARLY_EVENTS) {
    kept.get(type)?.forget()
    const events: Event[] = []
    const keep = (event: Event) => {
      // Prevents the browser's own install banner.
      event.preventDefault()
      events.push(event)
    }
    window.addEventListener(type, keep)
    const forget = () => {
      window.removeEventListener(type, keep)
      kept.delete(type)
    }
    kept.set(type, { events, forget, isHeard: false })
  }
}

/**
 * Adds a window event listener. The listener also receives events that fired before it was added while the page was
 * loading.
 */
export function hearFromStart(type: string, hear: (event: Event) => void): () => void {
  const early = kept.get(type)
  if (early && !early.isHeard) {
    early.isHeard = true
    setTimeout(early.forget, LATECOMERS_MS)
  }
  window.addEventListener(type, hear)
  early?.events.forEach(hear)
  return () => window.removeEventListener(type, hear)
}
