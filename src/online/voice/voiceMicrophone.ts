import { captureMicrophone } from './captureMicrophone'
import { logVoice } from './voiceLog'
import { changeVoice, type VoiceRecord } from './voiceRecord'
import type { VoicePermission } from './voiceRules'

export function dropMicrophone(voice: VoiceRecord): void {
  for (const track of voice.microphone?.stream.getTracks() ?? []) track.stop()
  voice.microphone = null
}

/** Asks the player for the microphone and hands it to the calls. It stays silent until the player talks. */
export async function openMicrophone(voice: VoiceRecord): Promise<VoicePermission> {
  const { meters, selfSeat } = voice
  const asked = voice.mesh
  if (!asked || voice.state.permission === 'requesting') return voice.state.permission
  changeVoice(voice, { permission: 'requesting' })
  const capture = await captureMicrophone()
  if (capture.kind !== 'granted') {
    changeVoice(voice, { permission: capture.kind })
    return capture.kind
  }
  dropMicrophone(voice)
  voice.microphone = capture
  // The chat was closed while the player thought about it.
  if (voice.mesh !== asked) {
    dropMicrophone(voice)
    changeVoice(voice, { permission: 'idle' })
    return 'idle'
  }
  const { stream, track } = capture
  // Unplugged, or taken back in the browser's settings.
  track.onended = () => changeVoice(voice, { permission: 'device-error', isTransmitting: false })
  try {
    meters.start()
    meters.wake()
    meters.watch(selfSeat, stream)
  } catch (error) {
    logVoice('meters:error', { error: String(error) })
  }
  changeVoice(voice, { permission: 'granted' })
  void asked.then(({ speakInto }) => speakInto(track))
  return 'granted'
}
