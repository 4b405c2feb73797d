export type VoicePermission = 'idle' | 'requesting' | 'granted' | 'denied' | 'unsupported' | 'device-error'
export type VoicePeerStatus = 'idle' | 'connecting' | 'connected' | 'failed' | 'closed'
export type VoiceButtonState = 'blocked' | 'transmitting' | 'connecting' | 'armed' | 'idle'

type TalkState = {
  isDisabledByHost: boolean
  permission: VoicePermission
  isTransmitting: boolean
  anyPeerConnecting: boolean
}

/** How the push-to-talk button stands. */
export function voiceButtonState(talk: TalkState): VoiceButtonState {
  const { permission } = talk
  if (talk.isDisabledByHost || ['denied', 'unsupported', 'device-error'].includes(permission)) return 'blocked'
  if (talk.isTransmitting) return 'transmitting'
  if (permission === 'granted') return talk.anyPeerConnecting ? 'connecting' : 'armed'
  return permission === 'requesting' ? 'connecting' : 'idle'
}

/** Only friends at a private table talk, and only those who sit at it. */
export const isVoiceAllowed = ({ isSeated, roomKind }: { isSeated: boolean; roomKind: 'private' | 'tournament' }) =>
  isSeated && roomKind === 'private'
