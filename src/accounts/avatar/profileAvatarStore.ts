import { createStore } from '../../shell/hooks/store'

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

/** The signed-in player's photo, shared by all avatars on the page. */
export const profileAvatarStore = createStore(NO_PLAYER)

export function setProfileAvatarUrl(avatarUrl: string | null) {
  if (avatarUrl !== profileAvatarStore.read().avatarUrl) profileAvatarStore.patch({ avatarUrl })
}

export const resetProfileAvatar = () => profileAvatarStore.write(NO_PLAYER)
