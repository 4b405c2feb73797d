import type { RealtimeChannel } from '@supabase/supabase-js'
import { looksAlike, type PresenceEntry } from './presenceEntry'

/** Hosted backends close the channel after more than five updates in 30 seconds. */
const MAX_UPDATES = 4
const UPDATE_WINDOW_MS = 30_000

/** One connection to the channel, and the entry that others have received over it. */
type Connection = { channel: RealtimeChannel; sentEntry: PresenceEntry | null; isSending: boolean }

/**
 * Sends the player's own entry to the presence channel, but not too often: after several changes in a short time, only
 * the latest entry is sent.
 */
export function createPresenceSender(windowMs = UPDATE_WINDOW_MS) {
  let connection: Connection | null = null
  let latestEntry: PresenceEntry | null = null
  let timer: ReturnType<typeof setTimeout> | undefined
  /** The latest updates. They also count after the channel was opened again. */
  let updates: { time: number }[] = []

  async function sendLatest() {
    clearTimeout(timer)
    const current = connection
    const entry = latestEntry
    if (!current || !entry || current.isSending) return
    // Only sends changes that friends can see, because each entry goes to all members of the channel.
    if (current.sentEntry && looksAlike(current.sentEntry, entry)) return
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
    if (result === 'ok') current.sentEntry = entry
    if (entry !== latestEntry) void sendLatest()
  }

  return {
    /** Sends an entry now or later. Call it again to repeat an entry that the backend has refused. */
    send(entry: PresenceEntry) {
      latestEntry = entry
      void sendLatest()
    },
    /** Called whenever the channel has connected. The backend has forgotten the entry. */
    connect(channel: RealtimeChannel, entry: PresenceEntry) {
      connection = { channel, sentEntry: null, isSending: false }
      this.send(entry)
    },
    disconnect() {
      connection = null
      clearTimeout(timer)
    },
  }
}
