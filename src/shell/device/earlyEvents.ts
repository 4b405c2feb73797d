/**
 * What the window tells before those who hear it have loaded: the browser offers only once to install the page, and a
 * promotion may come with the first page's own records.
 */
const EARLY_EVENTS = [
  'beforeinstallprompt',
  'velmora304-tier-promoted',
  'velmora304-achievement-unlocked',
  'kestani29-achievement-unlocked',
]

/** So long after the first one, others may still begin to hear: parts of a page load one after the other. */
const LATECOMERS_MS = 10_000

interface EarlyEvents {
  readonly events: Event[]
  readonly forget: () => void
  isHeard: boolean
}

const kept = new Map<string, EarlyEvents>()

/** The page's first script calls it. */
export function keepEarlyEvents() {
  for (const type of EARLY_EVENTS) {
    kept.get(type)?.forget()
    const events: Event[] = []
    const keep = (event: Event) => {
      // An offer that is not held back is the browser's own to make.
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

/** Like a listener of the window's own; each one that begins with the page also hears what came before it. */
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
