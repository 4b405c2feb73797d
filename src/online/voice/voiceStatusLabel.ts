/*
 * Chooses the one line of text, with its tone, that tells the player how the voice chat is doing.
 * The checks run from the most to the least urgent and the first match wins, so their order
 * decides what is shown when several conditions hold.
 */
import type { VoicePeerStatus, VoicePermission } from './voiceRules'
import type { VoiceSeat } from './voiceSettings'

type VoiceStatusInput = {
  isDisabledByHost: boolean
  permission: VoicePermission
  isTransmitting: boolean
  areVoicesOff: boolean
  isMicrophoneMuted: boolean
  peerStatus: Readonly<Record<VoiceSeat, VoicePeerStatus>>
  /** The number of players who can hear this player. */
  connectedCount: number
  otherSeatCount: number
}
export type VoiceStatusLabel = { text: string; tone: 'ok' | 'neutral' | 'warn' | 'err' }

const PERMISSION_LABELS: Record<Exclude<VoicePermission, 'granted'>, VoiceStatusLabel> = {
  unsupported: { text: 'Voice not supported in this browser', tone: 'err' },
  denied: { text: 'Mic blocked · tap to open settings', tone: 'err' },
  'device-error': { text: 'Microphone error', tone: 'err' },
  requesting: { text: 'Requesting mic…', tone: 'neutral' },
  idle: { text: 'Tap to enable voice', tone: 'neutral' },
}

export function voiceStatusLabel(status: VoiceStatusInput): VoiceStatusLabel {
  const { isDisabledByHost, permission, isTransmitting, connectedCount, otherSeatCount } = status
  if (isDisabledByHost) return { text: 'Voice disabled by host', tone: 'warn' }
  const isListening = !isTransmitting && permission !== 'requesting'
  // Stands before the permission check, so a player with a blocked microphone but two connected
  // friends reads this warning instead of the microphone's.
  if (status.areVoicesOff && isListening && connectedCount > 0)
    return { text: 'Voices off · you hear nobody', tone: 'warn' }
  // From here on, the permission is granted.
  if (permission !== 'granted') return PERMISSION_LABELS[permission]
  if (status.isMicrophoneMuted) return { text: 'Mic muted on this device', tone: 'warn' }
  if (!isTransmitting)
    return otherSeatCount === 0
      ? { text: 'Voice ready · waiting for friends', tone: 'neutral' }
      : { text: 'Hold to talk', tone: 'ok' }
  if (otherSeatCount === 0) return { text: 'Talking · no other seats', tone: 'warn' }
  if (connectedCount === 0) {
    // The others may not have switched on voice chat.
    const isConnecting = Object.values(status.peerStatus).includes('connecting')
    return { text: isConnecting ? 'Talking · connecting…' : 'Talking · nobody hears you yet', tone: 'warn' }
  }
  // With three other seats, two connections give "2/3 connected" and three give "3/3 listening".
  const connectionText = connectedCount >= otherSeatCount ? 'listening' : 'connected'
  return { text: `Talking · ${connectedCount}/${otherSeatCount} ${connectionText}`, tone: 'ok' }
}
