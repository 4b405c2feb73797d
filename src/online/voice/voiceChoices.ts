import * as v from 'valibot'
import { SEATS } from '../../engine/rules/seats'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import type { VoiceSeat } from './voiceSettings'

const schema = v.object({
  roomId: v.string(),
  isOn: v.fallback(v.boolean(), false),
  seats: v.array(v.picklist(SEATS)),
})

type VoiceChoices = v.InferOutput<typeof schema>

/**
 * What the player has chosen at the most recent table: whether voice chat is on, and the muted seats. Shared by all
 * pages of this device.
 */
const voiceChoices = createLocalRecord<VoiceChoices>({
  key: 'velmora304.voice.muted.v1',
  schema,
  initial: () => ({ roomId: '', isOn: false, seats: [] }),
})

const choicesAt = (roomId: string, saved: VoiceChoices): VoiceChoices =>
  saved.roomId === roomId ? saved : { roomId, isOn: false, seats: [] }

/** True if the player has switched on voice chat at this table, also before a reload of the page. */
export const isVoiceOn = (roomId: string) => choicesAt(roomId, voiceChoices.read()).isOn

export function saveVoiceOn(roomId: string): void {
  voiceChoices.update((saved) => ({ ...choicesAt(roomId, saved), isOn: true }))
}

const NO_SEATS: readonly VoiceSeat[] = []

export function useMutedSeats(roomId: string) {
  const saved = useLocalRecord(voiceChoices)
  return {
    muted: saved.roomId === roomId ? saved.seats : NO_SEATS,
    setMuted(seat: VoiceSeat, isMuted: boolean): void {
      voiceChoices.update((saved) => {
        const choices = choicesAt(roomId, saved)
        const otherSeats = choices.seats.filter((mutedSeat) => mutedSeat !== seat)
        return { ...choices, seats: isMuted ? [...otherSeats, seat] : otherSeats }
      })
    },
  }
}
