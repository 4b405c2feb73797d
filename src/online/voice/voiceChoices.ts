import * as v from 'valibot'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { UNMUTED_SEATS, type VoiceSeat } from './voiceSettings'

const isMuted = v.boolean()
const schema = v.object({
  roomId: v.string(),
  isOn: v.fallback(v.boolean(), false),
  peerMuted: v.fallback(v.object({ P1: isMuted, P2: isMuted, P3: isMuted, P4: isMuted }), UNMUTED_SEATS),
})

type VoiceChoices = v.InferOutput<typeof schema>

const newChoices = (roomId: string): VoiceChoices => ({ roomId, isOn: false, peerMuted: UNMUTED_SEATS })

/**
 * What the player has chosen at the most recent table: whether voice chat is on, and the muted seats. Shared by all
 * pages of this device.
 */
const voiceChoices = createLocalRecord<VoiceChoices>({
  key: 'velmora304.voice.muted.v1',
  schema,
  initial: () => newChoices(''),
})

const choicesAt = (roomId: string, saved: VoiceChoices) => (saved.roomId === roomId ? saved : newChoices(roomId))

/** True if the player has switched on voice chat at this table, also before a reload of the page. */
export const isVoiceOn = (roomId: string) => choicesAt(roomId, voiceChoices.read()).isOn

export function saveVoiceOn(roomId: string): void {
  voiceChoices.update((saved) => ({ ...choicesAt(roomId, saved), isOn: true }))
}

export function usePeerMuted(roomId: string) {
  const saved = useLocalRecord(voiceChoices)
  return {
    peerMuted: saved.roomId === roomId ? saved.peerMuted : UNMUTED_SEATS,
    setPeerMuted(seat: VoiceSeat, isMuted: boolean): void {
      voiceChoices.update((saved) => {
        const choices = choicesAt(roomId, saved)
        return { ...choices, peerMuted: { ...choices.peerMuted, [seat]: isMuted } }
      })
    },
  }
}
