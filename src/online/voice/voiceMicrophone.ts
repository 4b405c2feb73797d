import { captureMicrophone } from './captureMicrophone'
import { logVoice } from './voiceLog'
import type { VoiceCallState } from './voiceRecord'
import type { VoicePermission } from './voiceRules'

export function releaseMicrophone(voice: VoiceCallState): void {
  for (const track of voice.microphone?.stream.getTracks() ?? []) track.stop()
  voice.microphone = null
}

/** Stops transmitting until the player talks again. */
function interruptTalking(voice: VoiceCallState): void {
  voice.wantsToTalk = false
  setTransmitting(voice, false)
}

/** Switches the microphone on or off, and notifies the server, which does not receive the audio itself. */
export function setTransmitting(voice: VoiceCallState, isOn: boolean): void {
  const { microphone, state, socket, roomId } = voice
  if (!microphone) return
  microphone.track.enabled = isOn
  if (isOn === state.isTransmitting) return
  voice.store.patch({ isTransmitting: isOn })
  socket.sendTalking(roomId)
}

/** Requests microphone access and adds the track to all calls. Nothing is sent until the player talks. */
export async function openMicrophone(voice: VoiceCallState): Promise<VoicePermission> {
  const { meters, selfSeat } = voice
  const openMesh = voice.mesh
  if (!openMesh || voice.isAsking) return voice.state.permission
  voice.isAsking = true
  if (voice.state.permission !== 'granted') voice.store.patch({ permission: 'requesting' })
  const capture = await captureMicrophone()
  voice.isAsking = false
  if (capture.kind !== 'granted') {
    releaseMicrophone(voice)
    voice.store.patch({ permission: capture.kind })
    return capture.kind
  }
  releaseMicrophone(voice)
  voice.microphone = capture
  // The voice chat was closed while the browser's prompt was open.
  if (voice.mesh !== openMesh) {
    releaseMicrophone(voice)
    voice.store.patch({ permission: 'idle' })
    return 'idle'
  }
  const { stream, track } = capture
  // The microphone was unplugged, or access was withdrawn in the browser's settings.
  track.onended = () => {
    interruptTalking(voice)
    voice.store.patch({ permission: 'device-error' })
  }
  // A phone call mutes the microphone, in some browsers for good.
  track.onmute = () => {
    if (voice.microphone !== capture) return
    interruptTalking(voice)
    voice.store.patch({ isMicrophoneMuted: true })
  }
  track.onunmute = () => voice.microphone === capture && voice.store.patch({ isMicrophoneMuted: false })
  try {
    meters.start()
    meters.wake()
    meters.watch(selfSeat, stream)
  } catch (error) {
    logVoice('meters:error', { error: String(error) })
  }
  voice.store.patch({ permission: 'granted', isMicrophoneMuted: track.muted })
  void openMesh.then(({ addMicrophone }) => addMicrophone(track))
  if (track.muted) interruptTalking(voice)
  else setTransmitting(voice, voice.wantsToTalk)
  return 'granted'
}
