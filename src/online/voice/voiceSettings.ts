import { readText, writeText } from '../../shell/storage/storage'

export const VOICE_SEATS = Object.freeze(['P1', 'P2', 'P3', 'P4'] as const)
export type VoiceSeat = (typeof VOICE_SEATS)[number]

/** The ICE servers that are used if the game server provides none. */
export const DEFAULT_ICE_SERVERS: readonly Readonly<{ urls: string }>[] = Object.freeze([
  Object.freeze({ urls: import.meta.env.VITE_STUN_SERVER || 'stun:stun.l.google.com:19302' }),
])

/** Audio settings for speech and for mobile connections. */
export const MIC_CONSTRAINTS = Object.freeze({
  echoCancellation: true,
  noiseSuppression: true,
  autoGainControl: true,
  channelCount: 1,
  sampleRate: 24000,
})

export const IDLE_PEER_STATES = Object.freeze({ P1: 'idle', P2: 'idle', P3: 'idle', P4: 'idle' } as const)

export type MutedSeats = Readonly<Record<VoiceSeat, boolean>>
export const UNMUTED_SEATS: MutedSeats = Object.freeze({ P1: false, P2: false, P3: false, P4: false })

const PROMPT_SEEN_KEY = 'velmora304.voice.prompt.seenAt.v1'

/** True if the player has already confirmed the explanation of the voice chat on this device. */
export const isVoicePromptSeen = () => readText(PROMPT_SEEN_KEY) !== null
export const markVoicePromptSeen = () => writeText(PROMPT_SEEN_KEY, new Date().toISOString())
