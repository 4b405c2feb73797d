export type ProfileAvatarState = {
  /** The player whose photo was loaded last. */
  authUserId: string | null
  /** "ready": `avatarUrl` is loaded for this player. */
  status: 'idle' | 'loading' | 'ready'
  /** Null if avatars show the initials. */
  avatarUrl: string | null
  /** True if the request failed. `avatarUrl` is then only a substitute until the next attempt. */
  hasNoResponse?: boolean
}

const NO_PLAYER: ProfileAvatarState = { authUserId: null, status: 'idle', avatarUrl: null }
const listeners = new Set<() => void>()
let state = NO_PLAYER

/** The signed-in player's photo, shared by all avatars on the page. */
export const profileAvatarStore = {
  read: () => state,

  subscribe(listener: () => void): () => void {
    listeners.add(listener)
    return () => listeners.delete(listener)
  },

  replace(next: ProfileAvatarState) {
    state = next
    for (const listener of [...listeners]) {
      try {
        listener()
      } catch {
        // An error in one listener must not prevent the others from being called.
      }
    }
  },
}

export function setProfileAvatarUrl(avatarUrl: string | null) {
  if (avatarUrl !== state.avatarUrl) profileAvatarStore.replace({ ...state, avatarUrl })
}

export function resetProfileAvatar() {
  if (state.authUserId !== null || state.status !== 'idle' || state.avatarUrl !== null)
    profileAvatarStore.replace(NO_PLAYER)
}
