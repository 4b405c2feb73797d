import type { GameSocket } from '../socket/useGameSocket'
import { createRemoteVoices } from './remoteVoices'
import type { VoiceMesh } from './voiceMesh'
import { createVoiceMeters } from './voiceMeters'
import type { VoicePeerStatus, VoicePermission } from './voiceRules'
import { IDLE_PEER_STATES, UNMUTED_SEATS, type VoiceSeat } from './voiceSettings'

type VoiceState = {
  readonly permission: VoicePermission
  readonly isTransmitting: boolean
  readonly peerStatus: Readonly<Record<VoiceSeat, VoicePeerStatus>>
  /** On this device only. */
  readonly peerMuted: Readonly<Record<VoiceSeat, boolean>>
  /** Voice finds its way through any network, over a relay. */
  readonly turnEnabled: boolean
}

export interface VoiceChatOptions {
  roomId: string
  selfSeat: VoiceSeat
  socket: Pick<GameSocket, 'sendVoiceSignal' | 'requestIceServers'>
  onLevel: (seat: VoiceSeat, level: string) => void
}

/** All that the voices at one table have: the chat, its calls and its microphone work on it. */
export type VoiceRecord = ReturnType<typeof createVoiceRecord>

export function createVoiceRecord({ roomId, selfSeat, socket, onLevel }: VoiceChatOptions) {
  const state: VoiceState = {
    permission: 'idle',
    isTransmitting: false,
    peerStatus: IDLE_PEER_STATES,
    peerMuted: UNMUTED_SEATS,
    turnEnabled: false,
  }
  return {
    roomId,
    selfSeat,
    socket,
    state,
    listeners: new Set<() => void>(),
    voices: createRemoteVoices(),
    meters: createVoiceMeters(onLevel),
    /** There while the chat is open; what happens before the servers are known waits for them. */
    mesh: null as Promise<VoiceMesh> | null,
    iceServers: null as Promise<readonly RTCIceServer[]> | null,
    microphone: null as { stream: MediaStream; track: MediaStreamTrack } | null,
  }
}

export function changeVoice(voice: VoiceRecord, change: Partial<VoiceState>): void {
  voice.state = { ...voice.state, ...change }
  for (const listener of voice.listeners) listener()
}
