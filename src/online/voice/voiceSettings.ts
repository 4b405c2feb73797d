import { readText, writeText } from '../../shell/storage/storage'

export const VOICE_SEATS = Object.freeze(['P1', 'P2', 'P3', 'P4'] as const)
export type VoiceSeat = (typeof VOICE_SEATS)[number]

/** Used when the game server offers none. */
export const DEFAULT_ICE_SERVERS: readonly Readonly<{ urls: string }>[] = Object.freeze([
  Object.freeze({ urls: import.meta.env.VITE_STUN_SERVER || 'stun:stun.l.google.com:19302' }),
])

/** Speech, not music: small enough for a phone's connection. */
export const MIC_CONSTRAINTS = Object.freeze({
  echoCancellation: true,
  noiseSuppression: true,
  autoGainControl: true,
  channelCount: 1,
  sampleRate: 24000,
})

export const IDLE_PEER_STATES = Object.freeze({ P1: 'idle', P2: 'idle', P3: 'idle', P4: 'idle' } as const)

const PROMPT_SEEN_KEY = 'velmora304.voice.prompt.seenAt.v1'

/** Whether the player has agreed to voice on this device before the microphone was asked for. */
export const isVoicePromptSeen = () => readText(PROMPT_SEEN_KEY) !== null
export const markVoicePromptSeen = () => writeText(PROMPT_SEEN_KEY, new Date().toISOString())
