import { useSyncExternalStore } from 'react'
import type { PresenceSnapshot } from './presenceEntry'
import { getPresenceSnapshot, subscribePresence } from './presenceStore'

/** Who is online, away or in a game at this moment. Empty while nobody is signed in. */
export const usePresence = (): PresenceSnapshot =>
  useSyncExternalStore(subscribePresence, getPresenceSnapshot, getPresenceSnapshot)
