import { requestNativeMicPermission } from './micPermission'
import type { VoicePermission } from './voiceRules'
import { MIC_CONSTRAINTS } from './voiceSettings'

type Capture = { kind: 'granted'; stream: MediaStream; track: MediaStreamTrack } | { kind: MicRefusal }
type MicRefusal = Extract<VoicePermission, 'denied' | 'unsupported' | 'device-error'>

/** Asks for the microphone. It is given closed: nothing is heard of it until somebody talks. */
export async function captureMicrophone(): Promise<Capture> {
  // Absent on pages that came over an unprotected line, too.
  if (!navigator.mediaDevices?.getUserMedia) return { kind: 'unsupported' }
  if ((await requestNativeMicPermission()) === 'denied') return { kind: 'denied' }
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: MIC_CONSTRAINTS })
    const track = stream.getAudioTracks()[0]
    if (!track) return { kind: 'device-error' }
    track.enabled = false
    return { kind: 'granted', stream, track }
  } catch (error) {
    // Without a microphone, or while a phone call has it, nobody has refused anything, and no setting would help.
    const isMissing = error instanceof DOMException && ['NotFoundError', 'NotReadableError'].includes(error.name)
    return { kind: isMissing ? 'device-error' : 'denied' }
  }
}
