/**
 * Names the states of the microphone permission, the calls and the talk button, and derives from
 * plain values, without side effects, what the button shows and whether voice chat is allowed.
 */
export type VoicePermission = 'idle' | 'requesting' | 'granted' | 'denied' | 'unsupported' | 'device-error'
export type VoicePeerStatus = 'idle' | 'connecting' | 'connected' | 'failed' | 'closed'
export type VoiceButtonState = 'blocked' | 'transmitting' | 'connecting' | 'armed' | 'idle'

type TalkState = {
  isDisabledByHost: boolean
  permission: VoicePermission
  isTransmitting: boolean
  anyPeerConnecting: boolean
}

/** Returns the state of the push-to-talk button. */
export function voiceButtonState(talk: TalkState): VoiceButtonState {
  const { permission } = talk
  // Comes first, so a device error or the host's ban shows even while isTransmitting is still
  // true.
  if (talk.isDisabledByHost || ['denied', 'unsupported', 'device-error'].includes(permission)) return 'blocked'
  if (talk.isTransmitting) return 'transmitting'
  if (permission === 'granted') return talk.anyPeerConnecting ? 'connecting' : 'armed'
  return permission === 'requesting' ? 'connecting' : 'idle'
}

/** Voice chat is available at private tables only, and only to seated players. */
export const isVoiceAllowed = ({ isSeated, roomKind }: { isSeated: boolean; roomKind: 'private' | 'tournament' }) =>
  isSeated && roomKind === 'private'
