import type { GameSocket } from '../socket/useGameSocket'
import { createRemoteVoices } from './remoteVoices'
import type { VoiceMesh } from './voiceMesh'
import { createVoiceMeters } from './voiceMeters'
import type { VoicePeerStatus, VoicePermission } from './voiceRules'
import { IDLE_PEER_STATES, type VoiceSeat } from './voiceSettings'

type VoiceState = {
  readonly permission: VoicePermission
  readonly isTransmitting: boolean
  readonly peerStatus: Readonly<Record<VoiceSeat, VoicePeerStatus>>
  /** Voice finds its way through any network, over a relay. */
  readonly turnEnabled: boolean
}

export interface VoiceChatOptions {
  roomId: string
  selfSeat: VoiceSeat
  socket: Pick<GameSocket, 'sendVoiceSignal' | 'requestIceServers' | 'sendTalking'>
  onLevel: (seat: VoiceSeat, level: string) => void
}

/** All that the voices at one table have: the chat, its calls and its microphone work on it. */
export type VoiceRecord = ReturnType<typeof createVoiceRecord>

export function createVoiceRecord({ roomId, selfSeat, socket, onLevel }: VoiceChatOptions) {
  const state: VoiceState = {
    permission: 'idle',
    isTransmitting: false,
    peerStatus: IDLE_PEER_STATES,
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
    isAsking: false,
    /** The button is held, whatever becomes of the microphone meanwhile. */
    wantsToTalk: false,
  }
}

export function changeVoice(voice: VoiceRecord, change: Partial<VoiceState>): void {
  voice.state = { ...voice.state, ...change }
  for (const listener of voice.listeners) listener()
}
