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

const kept = new Map<string, Event[]>()

/** To be called by the page's first script. */
export function keepEarlyEvents() {
  for (const type of EARLY_EVENTS) {
    const events: Event[] = []
    kept.set(type, events)
    const keep = (event: Event) => {
      if (kept.get(type) !== events) return window.removeEventListener(type, keep)
      // An offer that is not held back is the browser's own to make.
      event.preventDefault()
      events.push(event)
    }
    window.addEventListener(type, keep)
  }
}

/** Like a listener of the window's own; the first one also hears what came before it. */
export function hearFromStart(type: string, hear: (event: Event) => void): () => void {
  const missed = kept.get(type) ?? []
  kept.delete(type)
  window.addEventListener(type, hear)
  missed.forEach(hear)
  return () => window.removeEventListener(type, hear)
}
