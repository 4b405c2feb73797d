import type { GameSocket } from '../socket/useGameSocket'
import { captureMicrophone } from './captureMicrophone'
import { createRemoteVoices } from './remoteVoices'
import { logVoice } from './voiceLog'
import type { VoiceMesh } from './voiceMesh'
import { createVoiceMeters } from './voiceMeters'
import type { VoicePeerStatus, VoicePermission } from './voiceRules'
import { DEFAULT_ICE_SERVERS, IDLE_PEER_STATES, UNMUTED_SEATS, type VoiceSeat } from './voiceSettings'

export type VoiceState = {
  readonly permission: VoicePermission
  readonly isTransmitting: boolean
  readonly peerStatus: Readonly<Record<VoiceSeat, VoicePeerStatus>>
  /** On this device only. */
  readonly peerMuted: Readonly<Record<VoiceSeat, boolean>>
  /** Voice finds its way through any network, over a relay. */
  readonly turnEnabled: boolean
}

interface VoiceChatOptions {
  roomId: string
  selfSeat: VoiceSeat
  socket: Pick<GameSocket, 'sendVoiceSignal' | 'requestIceServers'>
  onLevel: (seat: VoiceSeat, level: string) => void
}

type Microphone = { stream: MediaStream; track: MediaStreamTrack }

const ASK_AGAIN_MS = 3000

/** The table is there before the code of its calls, which keeps being asked for: voices would else stay away for good. */
async function loadCalls(): Promise<typeof import('./voiceMesh')> {
  try {
    return await import('./voiceMesh')
  } catch {
    await new Promise((resolve) => setTimeout(resolve, ASK_AGAIN_MS))
    return loadCalls()
  }
}

/** A phone in its lockdown mode knows no calls, though it has a microphone. */
const canCall = () => 'RTCPeerConnection' in window

/** The voices at one table, without React. */
export function createVoiceChat({ roomId, selfSeat, socket, onLevel }: VoiceChatOptions) {
  let state: VoiceState = {
    permission: 'idle',
    isTransmitting: false,
    peerStatus: IDLE_PEER_STATES,
    peerMuted: UNMUTED_SEATS,
    turnEnabled: false,
  }
  const listeners = new Set<() => void>()
  const voices = createRemoteVoices()
  const meters = createVoiceMeters(onLevel)
  /** There while the chat is open; what happens before the servers are known waits for them. */
  let mesh: Promise<VoiceMesh> | null = null
  let iceServers: Promise<readonly RTCIceServer[]> | null = null
  let microphone: Microphone | null = null

  function set(change: Partial<VoiceState>): void {
    state = { ...state, ...change }
    for (const listener of listeners) listener()
  }

  async function findIceServers(): Promise<readonly RTCIceServer[]> {
    const answer = await socket.requestIceServers()
    if (!answer?.iceServers.length) return DEFAULT_ICE_SERVERS
    set({ turnEnabled: answer.turnEnabled })
    return answer.iceServers
  }

  async function openMesh(): Promise<VoiceMesh> {
    iceServers ??= findIceServers()
    const { createVoiceMesh } = await loadCalls()
    return createVoiceMesh({
      selfSeat,
      iceServers: await iceServers,
      send: (to, kind, payload) => socket.sendVoiceSignal(roomId, to, kind, payload),
      onStatus: (seat, status) => set({ peerStatus: { ...state.peerStatus, [seat]: status } }),
      onVoice(seat, stream) {
        voices.hear(seat, stream)
        meters.watch(seat, stream)
      },
      onHungUp(seat) {
        voices.forget(seat)
        meters.forget(seat)
      },
    })
  }

  function dropMicrophone(): void {
    for (const track of microphone?.stream.getTracks() ?? []) track.stop()
    microphone = null
  }

  function teardown(): void {
    void mesh?.then(({ close }) => close())
    mesh = null
    dropMicrophone()
    meters.stop()
    set({ isTransmitting: false, peerStatus: IDLE_PEER_STATES })
  }

  /** What browsers allow only while the player touches the page. */
  function wake(): void {
    meters.wake()
    voices.playBlocked()
  }

  async function requestMicPermission(): Promise<VoicePermission> {
    if (!canCall()) {
      set({ permission: 'unsupported' })
      return 'unsupported'
    }
    const asked = mesh
    if (!asked || state.permission === 'requesting') return state.permission
    set({ permission: 'requesting' })
    const capture = await captureMicrophone()
    if (capture.kind !== 'granted') {
      set({ permission: capture.kind })
      return capture.kind
    }
    dropMicrophone()
    microphone = capture
    // The chat was closed while the player thought about it.
    if (mesh !== asked) {
      dropMicrophone()
      set({ permission: 'idle' })
      return 'idle'
    }
    const { stream, track } = capture
    // Unplugged, or taken back in the browser's settings.
    track.onended = () => set({ permission: 'device-error', isTransmitting: false })
    try {
      meters.start()
      meters.wake()
      meters.watch(selfSeat, stream)
    } catch (error) {
      logVoice('meters:error', { error: String(error) })
    }
    set({ permission: 'granted' })
    void asked.then(({ speakInto }) => speakInto(track))
    return 'granted'
  }

  return {
    state: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    /** Lets people hear each other until the answer is called. */
    open(): () => void {
      mesh = canCall() ? openMesh() : null
      window.addEventListener('pointerdown', wake, true)
      window.addEventListener('pointerup', wake, true)
      window.addEventListener('keydown', wake, true)
      return () => {
        window.removeEventListener('pointerdown', wake, true)
        window.removeEventListener('pointerup', wake, true)
        window.removeEventListener('keydown', wake, true)
        teardown()
      }
    },
    keep: (others: readonly VoiceSeat[]) => void mesh?.then(({ keep }) => keep(others)),
    take: (signal: Parameters<VoiceMesh['take']>[0]) => void mesh?.then(({ take }) => take(signal)),
    requestMicPermission,
    setPushToTalkActive(isActive: boolean): void {
      if (!microphone) return
      microphone.track.enabled = isActive
      if (isActive) wake()
      if (isActive !== state.isTransmitting) set({ isTransmitting: isActive })
    },
    setPeerMuted(seat: VoiceSeat, isMuted: boolean): void {
      voices.mute(seat, isMuted)
      set({ peerMuted: { ...state.peerMuted, [seat]: isMuted } })
    },
  }
}
