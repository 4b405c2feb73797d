import type { RealtimeChannel } from '@supabase/supabase-js'
import { looksAlike, type PresenceEntry } from './presenceEntry'

/** Hosted backends close the channel after more than five updates in 30 seconds. */
const MAX_UPDATES = 4
const UPDATE_WINDOW_MS = 30_000

/**
 * A connection to the channel, and the entry that friends see over it. The entry is null while it is unknown: before the
 * first update, and after one without a response, which may have arrived or still arrive.
 */
type Connection = { channel: RealtimeChannel; knownEntry: PresenceEntry | null; isSending: boolean }

/**
 * Sends the player's own entry to the presence channel, but not too often: after several changes in a short time, only
 * the latest entry is sent.
 */
export function createPresenceSender(windowMs = UPDATE_WINDOW_MS) {
  let connection: Connection | null = null
  let latestEntry: PresenceEntry | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  /** Times of the latest updates. The backend still counts them after the channel was opened again. */
  let updates: { time: number }[] = []

  async function sendLatest() {
    clearTimeout(timer)
    const current = connection
    const entry = latestEntry
    if (!current || !entry || current.isSending) return
    // Only sends changes that friends can see, because each entry goes to all members of the channel.
    if (current.knownEntry && looksAlike(current.knownEntry, entry)) return
    updates = updates.filter(({ time }) => time > performance.now() - windowMs)
    const [oldest] = updates
    if (oldest && updates.length >= MAX_UPDATES) {
      timer = setTimeout(sendLatest, oldest.time + windowMs - performance.now())
      return
    }
    const update = { time: performance.now() }
    updates.push(update)
    current.isSending = true
    const result = await current.channel.track(entry).catch(() => 'error')
    current.isSending = false
    // The backend may count the update at any time before its response.
    update.time = performance.now()
    current.knownEntry = result === 'ok' ? entry : null
    if (entry !== latestEntry) void sendLatest()
  }

  return {
    /**
     * Sends the player's entry as soon as the limit allows. If the backend refuses the entry or does not respond, it is
     * sent again at the next call.
     */
    send(entry: PresenceEntry) {
      latestEntry = entry
      void sendLatest()
    },
    /** Sends the player's entry over a new connection, because the backend deletes the entry when a connection ends. */
    connect(channel: RealtimeChannel, entry: PresenceEntry) {
      connection = { channel, knownEntry: null, isSending: false }
      this.send(entry)
    },
    disconnect() {
      connection = null
      clearTimeout(timer)
    },
  }
}
