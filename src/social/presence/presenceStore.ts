import type { RealtimeChannel } from '@supabase/supabase-js'
import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel } from '../../shell/backend/liveChannel'
import { createStore } from '../../shell/hooks/store'
import {
  looksAlike,
  type PresenceEntry,
  type PresenceRoute,
  type PresenceSnapshot,
  type PresenceStatus,
  statusForRoute,
  toPresenceSnapshot,
} from './presenceEntry'

const CHANNEL = 'velmora-presence-v1'
const PRESENCE_HEARTBEAT_MS = 45_000

type PresenceSession = {
  userId: string
  /** The current route. Also updated while the channel is disconnected. */
  routeLabel: PresenceRoute
  /** The channel and the last published entry; null until the channel has been joined. */
  joined: { channel: RealtimeChannel; entry: PresenceEntry } | null
  end: () => void
}

/** Publishes the player's own online status, and stores the status of all other players. */
export function createPresenceStore(getClient: () => ChannelClient = getBackendClient) {
  const snapshot = createStore<PresenceSnapshot>(new Map())
  let session: PresenceSession | null = null

  function currentPresenceStatus(): PresenceStatus {
    if (document.visibilityState === 'hidden') return 'away'
    return statusForRoute(session?.routeLabel ?? 'other')
  }

  function track(session: PresenceSession, channel: RealtimeChannel, entry: PresenceEntry) {
    session.joined = { channel, entry }
    // Fails while disconnected. The entry is sent when the channel is joined again.
    channel.track(entry).catch(() => {})
  }

  function updateOwnPresence(patch: { routeLabel: PresenceRoute } | { status: PresenceStatus }) {
    if (!session) return
    if ('routeLabel' in patch) session.routeLabel = patch.routeLabel
    if (!session.joined) return
    const { channel, entry } = session.joined
    const { routeLabel } = session
    const status = 'status' in patch ? patch.status : statusForRoute(routeLabel)
    const next = { ...entry, status, routeLabel }
    // Only sends changes that friends can see, because each entry goes to all members of the channel.
    if (!looksAlike(entry, next)) track(session, channel, next)
  }

  /** Updates the status when the page is hidden, shown or reconnected. Returns a function that stops the updates. */
  function watchPageVisibility(): () => void {
    const refresh = () => updateOwnPresence({ status: currentPresenceStatus() })
    const watch = new AbortController()
    const { signal } = watch
    document.addEventListener('visibilitychange', refresh, { signal })
    window.addEventListener('focus', refresh, { signal })
    window.addEventListener('online', refresh, { signal })
    const heartbeat = setInterval(refresh, PRESENCE_HEARTBEAT_MS)
    return () => {
      watch.abort()
      clearInterval(heartbeat)
    }
  }

  /** Starts to publish the player's online status, and to receive that of others. */
  function joinPresence(userId: string, routeLabel: PresenceRoute) {
    if (session?.userId === userId) return updateOwnPresence({ routeLabel })
    leavePresence()
    const newSession: PresenceSession = { userId, routeLabel, joined: null, end: () => {} }
    session = newSession
    const config = { private: true, presence: { key: userId } }
    const leave = subscribeToChannel(getClient, CHANNEL, config, (channel) => {
      channel.on('presence', { event: 'sync' }, () => {
        if (session === newSession) snapshot.write(toPresenceSnapshot(channel.presenceState()))
      })
      channel.subscribe((report) => {
        if (report !== 'SUBSCRIBED' || session !== newSession) return
        const routeStatus = statusForRoute(newSession.routeLabel)
        const status = routeStatus === 'in_game' ? routeStatus : currentPresenceStatus()
        track(newSession, channel, { userId, status, routeLabel: newSession.routeLabel, since: Date.now() })
      })
    })
    const unwatch = watchPageVisibility()
    newSession.end = () => {
      leave()
      unwatch()
    }
  }

  function leavePresence() {
    if (!session) return
    session.end()
    session = null
    snapshot.write(new Map())
  }

  return {
    joinPresence,
    leavePresence,
    getPresenceSnapshot: snapshot.read,
    subscribePresence: snapshot.subscribe,
  }
}

export const { joinPresence, leavePresence, getPresenceSnapshot, subscribePresence } = createPresenceStore()
