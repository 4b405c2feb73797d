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
  /** True if a TURN server is available, which connects players whose networks block direct connections. */
  readonly turnEnabled: boolean
}

export interface VoiceChatOptions {
  roomId: string
  selfSeat: VoiceSeat
  socket: Pick<GameSocket, 'sendVoiceSignal' | 'requestIceServers' | 'sendTalking'>
  onLevel: (seat: VoiceSeat, level: string) => void
}

/** The state of the voice chat at one table. The modules in this folder read and change it. */
export type VoiceCallState = ReturnType<typeof createVoiceCallState>

export function createVoiceCallState({ roomId, selfSeat, socket, onLevel }: VoiceChatOptions) {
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
    /** Set while the voice chat is open. It is a promise because the ICE servers have to be loaded first. */
    mesh: null as Promise<VoiceMesh> | null,
    iceServers: null as Promise<readonly RTCIceServer[]> | null,
    microphone: null as { stream: MediaStream; track: MediaStreamTrack } | null,
    isAsking: false,
    /** True while the button is held, even if the microphone is not available yet. */
    wantsToTalk: false,
  }
}

export function changeVoice(voice: VoiceCallState, change: Partial<VoiceState>): void {
  voice.state = { ...voice.state, ...change }
  for (const listener of voice.listeners) listener()
}
