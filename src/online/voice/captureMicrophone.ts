import { requestNativeMicPermission } from './micPermission'
import type { VoicePermission } from './voiceRules'
import { MIC_CONSTRAINTS } from './voiceSettings'

type MicrophoneResult = { kind: 'granted'; stream: MediaStream; track: MediaStreamTrack } | { kind: MicError }
type MicError = Extract<VoicePermission, 'denied' | 'unsupported' | 'device-error'>

/** Requests microphone access. The track starts disabled, so that nothing is sent until the player talks. */
export async function captureMicrophone(): Promise<MicrophoneResult> {
  // Browsers hide `mediaDevices` on pages without HTTPS.
  if (!navigator.mediaDevices?.getUserMedia) return { kind: 'unsupported' }
  if ((await requestNativeMicPermission()) === 'denied') return { kind: 'denied' }
  try {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: MIC_CONSTRAINTS })
    const track = stream.getAudioTracks()[0]
    if (!track) return { kind: 'device-error' }
    track.enabled = false
    return { kind: 'granted', stream, track }
  } catch (error) {
    // The microphone is missing or used by a phone call. The player has not denied access, so the result is not
    // "denied".
    const isMissing = error instanceof DOMException && ['NotFoundError', 'NotReadableError'].includes(error.name)
    return { kind: isMissing ? 'device-error' : 'denied' }
  }
}
