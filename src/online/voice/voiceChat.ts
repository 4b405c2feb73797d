import { openCalls } from './voiceCalls'
import type { VoiceMesh } from './voiceMesh'
import { dropMicrophone, openMicrophone } from './voiceMicrophone'
import { changeVoice, createVoiceRecord, type VoiceChatOptions } from './voiceRecord'
import type { VoicePermission } from './voiceRules'
import { IDLE_PEER_STATES, type VoiceSeat } from './voiceSettings'

/** A phone in its lockdown mode knows no calls, though it has a microphone. */
const canCall = () => 'RTCPeerConnection' in window

/** The voices at one table, without React. */
export function createVoiceChat(options: VoiceChatOptions) {
  const voice = createVoiceRecord(options)
  const { listeners, voices, meters } = voice

  function teardown(): void {
    void voice.mesh?.then(({ close }) => close())
    voice.mesh = null
    dropMicrophone(voice)
    meters.stop()
    changeVoice(voice, { isTransmitting: false, peerStatus: IDLE_PEER_STATES })
  }

  /** What browsers allow only while the player touches the page. */
  function wake(): void {
    meters.wake()
    voices.playBlocked()
  }

  return {
    state: () => voice.state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    /** Lets people hear each other until the answer is called. */
    open(): () => void {
      voice.mesh = canCall() ? openCalls(voice) : null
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
    keep: (others: readonly VoiceSeat[]) => void voice.mesh?.then(({ keep }) => keep(others)),
    take: (signal: Parameters<VoiceMesh['take']>[0]) => void voice.mesh?.then(({ take }) => take(signal)),
    async requestMicPermission(): Promise<VoicePermission> {
      if (canCall()) return openMicrophone(voice)
      changeVoice(voice, { permission: 'unsupported' })
      return 'unsupported'
    },
    setPushToTalkActive(isActive: boolean): void {
      if (!voice.microphone) return
      voice.microphone.track.enabled = isActive
      if (isActive) wake()
      if (isActive !== voice.state.isTransmitting) changeVoice(voice, { isTransmitting: isActive })
    },
    setPeerMuted(seat: VoiceSeat, isMuted: boolean): void {
      voices.mute(seat, isMuted)
      changeVoice(voice, { peerMuted: { ...voice.state.peerMuted, [seat]: isMuted } })
    },
  }
}
