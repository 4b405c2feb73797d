import type { RealtimeChannel } from '@supabase/supabase-js'
import { newRequestId } from '../../engine/wire/requestIds'
import { getBackendClient } from '../../shell/backend/backend'
import { type ChannelClient, subscribeToChannel } from '../../shell/backend/liveChannel'
import { createStore } from '../../shell/hooks/store'
import {
  type PresenceRoute,
  type PresenceSnapshot,
  type PresenceStatus,
  type PublishedEntry,
  statusForRoute,
  toPresenceSnapshot,
} from './presenceEntry'
import { createPresenceSender } from './presenceSender'

const CHANNEL = 'velmora-presence-v1'
const PRESENCE_HEARTBEAT_MS = 45_000

type PresenceSession = {
  userId: string
  /** The current route. Also updated while the channel is disconnected. */
  routeLabel: PresenceRoute
  /** The player's own entry; null until the channel has been joined. */
  entry: PublishedEntry | null
  end: () => void
}

/** Publishes the player's own online status, and stores the status of all other players. */
export function createPresenceStore(
  getClient: () => ChannelClient = getBackendClient,
  sender = createPresenceSender(),
) {
  const snapshot = createStore<PresenceSnapshot>(new Map())
  const page = newRequestId('page')
  let session: PresenceSession | null = null

  function currentPresenceStatus(): PresenceStatus {
    if (document.visibilityState === 'hidden') return 'away'
    return statusForRoute(session?.routeLabel ?? 'other')
  }

  function updateOwnPresence(patch: { routeLabel: PresenceRoute } | { status: PresenceStatus }) {
    if (!session) return
    if ('routeLabel' in patch) session.routeLabel = patch.routeLabel
    if (!session.entry) return
    const { entry, routeLabel } = session
    const status = 'status' in patch ? patch.status : statusForRoute(routeLabel)
    session.entry = { ...entry, status, routeLabel }
    sender.send(session.entry)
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
    const newSession: PresenceSession = { userId, routeLabel, entry: null, end: () => {} }
    session = newSession
    const leave = subscribeToChannel(getClient, {
      name: CHANNEL,
      config: { private: true, presence: { key: userId } },
      listen(channel) {
        keepEntryReferences(channel)
        channel.on('presence', { event: 'sync' }, () => {
          if (session === newSession) snapshot.write(toPresenceSnapshot(channel.presenceState()))
        })
      },
      onJoined(channel) {
        const routeStatus = statusForRoute(newSession.routeLabel)
        const status = routeStatus === 'in_game' ? routeStatus : currentPresenceStatus()
        newSession.entry = { userId, status, routeLabel: newSession.routeLabel, since: Date.now(), page }
        sender.connect(channel, newSession.entry)
      },
      onLost: sender.disconnect,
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
    sender.disconnect()
    snapshot.write(new Map())
  }

  return {
    joinPresence,
    leavePresence,
    getPresenceSnapshot: snapshot.read,
    subscribePresence: snapshot.subscribe,
  }
}

/**
 * While the client library prepares the events `join` and `leave`, it deletes the references by which it later finds
 * the entries that have ended. Nobody listens to these events, so they are switched off.
 */
function keepEntryReferences(channel: RealtimeChannel) {
  // biome-ignore lint/complexity/useLiteralKeys: private members can only be read this way
  const presence = channel.presence['presenceAdapter']['presence']
  presence.onJoin(() => {})
  presence.onLeave(() => {})
}

export const { joinPresence, leavePresence, getPresenceSnapshot, subscribePresence } = createPresenceStore()
