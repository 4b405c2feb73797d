import type { FrameColours } from '../../accounts/avatar/avatarFrameTiers'

/**
 * Image of each avatar, created by scripts/assets/avatars.tsx. The default avatar has no image, because it shows the
 * player's own photo or initial.
 */
const AVATAR_PICTURES: Readonly<Record<string, string>> = {
  avatar_royal: '/avatars/royal.svg',
  avatar_master: '/avatars/master.svg',
  avatar_legend: '/avatars/legend.svg',
  bp_s1_premium_skin_35: '/avatars/season.svg',
}

const PROFILE_FRAMES: Readonly<Record<string, FrameColours>> = {
  frame_gold: { light: '#ffe79a', dark: '#b07a12', glow: '#f1d27a' },
  frame_royal: { light: '#c79bff', dark: '#4b1f8a', glow: '#a872ff' },
  frame_legend: { light: '#ffb0a0', dark: '#a5121f', glow: '#ff5a4a' },
  bp_s1_premium_skin_20: { light: '#a8f0ff', dark: '#1c5f9a', glow: '#5cc8ff' },
  bp_s1_premium_skin_40: { light: '#a8f0c0', dark: '#146a44', glow: '#4fe09a' },
}

export const avatarPicture = (avatarId: string): string | null => AVATAR_PICTURES[avatarId] ?? null

/** Returns the colours of a frame, or `null` for the classic frame, which has the colours of the player's level. */
export const profileFrame = (frameId: string): FrameColours | null => PROFILE_FRAMES[frameId] ?? null
