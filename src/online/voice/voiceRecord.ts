import { createStore } from '../../shell/hooks/store'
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
  /** The seats whose calls pass through a TURN server. */
  readonly relayed: Readonly<Partial<Record<VoiceSeat, boolean>>>
  /** True if a TURN server is available, which connects players whose networks block direct connections. */
  readonly turnEnabled: boolean
  /** True if the device itself has muted the microphone, for example with a switch or during a phone call. */
  readonly isMicrophoneMuted: boolean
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
  const store = createStore<VoiceState>({
    permission: 'idle',
    isTransmitting: false,
    peerStatus: IDLE_PEER_STATES,
    relayed: {},
    turnEnabled: false,
    isMicrophoneMuted: false,
  })
  return {
    roomId,
    selfSeat,
    socket,
    store,
    get state() {
      return store.read()
    },
    voices: createRemoteVoices(),
    meters: createVoiceMeters(onLevel),
    /** True if the table allows voice chat. */
    isOpen: false,
    /** The seats of the other humans. */
    otherSeats: [] as readonly VoiceSeat[],
    /** Set while the voice chat is on. It is a promise because the ICE servers have to be loaded first. */
    mesh: null as Promise<VoiceMesh> | null,
    microphone: null as { stream: MediaStream; track: MediaStreamTrack } | null,
    isAsking: false,
    /**
     * True while the player talks, even if the microphone is not available yet. An interruption sets it to false, so
     * that the microphone never becomes active again by itself.
     */
    wantsToTalk: false,
  }
}
