import { isMicPermissionGranted } from './micPermission'
import { openCalls } from './voiceCalls'
import { isVoiceOn, saveVoiceOn, voicePartners } from './voiceChoices'
import type { VoiceMesh } from './voiceMesh'
import { openMicrophone, releaseMicrophone, setTransmitting } from './voiceMicrophone'
import { createVoiceCallState, type VoiceChatOptions } from './voiceRecord'
import type { VoicePermission } from './voiceRules'
import { IDLE_PEER_STATES, type VoiceSeat } from './voiceSettings'

/** An iPhone in lockdown mode has a microphone but no WebRTC. */
const supportsWebRtc = () => 'RTCPeerConnection' in window

/** The voice chat of one table, independent of React. */
export function createVoiceChat(options: VoiceChatOptions) {
  const voice = createVoiceCallState(options)
  const { store, voices, meters } = voice

  /**
   * Opens the calls, if the player has switched on voice chat at this table. Before that, the devices of the players do
   * not contact each other, because they would learn each other's network addresses.
   */
  function connect(): void {
    if (voice.mesh || !voice.isOpen || !supportsWebRtc() || !isVoiceOn(voice.roomId)) return
    const mesh = openCalls(voice)
    voice.mesh = mesh
    connectPartners()
  }

  /** Calls the players with whom voice chat is on, and closes all other calls. */
  function connectPartners(): void {
    const { mesh } = voice
    void mesh?.then(({ connectTo }) => voice.mesh === mesh && connectTo(voicePartners(voice.roomId, voice.otherSeats)))
  }

  /** Switches on voice chat with everybody at the table, also with newcomers in a rematch. */
  function switchOn(): void {
    saveVoiceOn(voice.roomId)
    if (voice.mesh) connectPartners()
    else connect()
  }

  /** Opens the microphone again after a reload or in a rematch, unless the browser would ask the player. */
  async function reopenMicrophone(): Promise<void> {
    if (!voice.mesh || !(await isMicPermissionGranted()) || voice.microphone || voice.isAsking) return
    // After an error, the player can still tap the button.
    if ((await openMicrophone(voice)) !== 'granted') store.patch({ permission: 'idle' })
  }

  function teardown(): void {
    void voice.mesh?.then(({ close }) => close())
    voice.mesh = null
    voice.isOpen = false
    releaseMicrophone(voice)
    voice.wantsToTalk = false
    meters.stop()
    voice.store.patch({ isTransmitting: false, isMicrophoneMuted: false, peerStatus: IDLE_PEER_STATES })
  }

  /**
   * Starts the audio. Called whenever the player touches the page or presses a key, because browsers start audio only
   * then.
   */
  function resumeAudio(): void {
    meters.wake()
    voices.playStopped()
  }

  return {
    state: store.read,
    subscribe: store.subscribe,
    /** Allows calls, and returns the function that ends them. */
    open(): () => void {
      voice.isOpen = true
      connect()
      void reopenMicrophone()
      window.addEventListener('pointerdown', resumeAudio, true)
      window.addEventListener('pointerup', resumeAudio, true)
      window.addEventListener('keydown', resumeAudio, true)
      return () => {
        window.removeEventListener('pointerdown', resumeAudio, true)
        window.removeEventListener('pointerup', resumeAudio, true)
        window.removeEventListener('keydown', resumeAudio, true)
        teardown()
      }
    },
    updateOtherSeats(others: readonly VoiceSeat[]): void {
      voice.otherSeats = others
      connectPartners()
    },
    receiveSignal: (signal: Parameters<VoiceMesh['handleSignal']>[0]) =>
      void voice.mesh?.then(({ handleSignal }) => handleSignal(signal)),
    /** Switches on voice chat at this table. Without a microphone, the player can still hear the others. */
    async requestMicPermission(): Promise<VoicePermission> {
      if (supportsWebRtc()) {
        switchOn()
        return openMicrophone(voice)
      }
      voice.store.patch({ permission: 'unsupported' })
      return 'unsupported'
    },
    setPushToTalkActive(isActive: boolean): void {
      voice.wantsToTalk = isActive
      if (isActive) {
        resumeAudio()
        switchOn()
      }
      // In some browsers, a phone call interrupts the microphone for good, so it has to be requested again.
      if (isActive && voice.microphone?.track.muted) void openMicrophone(voice)
      else setTransmitting(voice, isActive)
    },
    mute: voices.mute,
  }
}
