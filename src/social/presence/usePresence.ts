import { useSyncExternalStore } from 'react'
import type { PresenceSnapshot } from './presenceEntry'
import { getPresenceSnapshot, subscribePresence } from './presenceStore'

/** Returns the players who are online, away or in a game. Empty while signed out. */
export const usePresence = (): PresenceSnapshot =>
  useSyncExternalStore(subscribePresence, getPresenceSnapshot, getPresenceSnapshot)
