export type ProfileAvatarState = {
  /** The player for whom the state was last loaded. */
  authUserId: string | null
  /** `ready`: `avatarUrl` is final for this player. */
  status: 'idle' | 'loading' | 'ready'
  /** Null: avatars show the initials. */
  avatarUrl: string | null
  /** The backend did not answer: what is shown stands in for the photo until it does. */
  isUnanswered?: boolean
}

const nobody: ProfileAvatarState = { authUserId: null, status: 'idle', avatarUrl: null }
const listeners = new Set<() => void>()
let state = nobody

/** The signed-in player's own photo, one record for every avatar on screen. */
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
        // the others still hear of it
      }
    }
  },
}

export function setProfileAvatarUrl(avatarUrl: string | null) {
  if (avatarUrl !== state.avatarUrl) profileAvatarStore.replace({ ...state, avatarUrl })
}

export function resetProfileAvatar() {
  if (state.authUserId !== null || state.status !== 'idle' || state.avatarUrl !== null)
    profileAvatarStore.replace(nobody)
}
