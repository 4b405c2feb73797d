/*
 * Remembers the muted seats of a single room and offers a component the list and a setter for its
 * own room. The first change at another table replaces the previous room's list.
 */
import * as v from 'valibot'
import { SEATS } from '../../engine/rules/seats'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import type { VoiceSeat } from './voiceSettings'

const schema = v.object({ roomId: v.string(), seats: v.array(v.picklist(SEATS)) })

/** The seats that the player has muted at the most recent table. Shared by all pages of this device. */
const mutedSeats = createLocalRecord({
  key: 'velmora304.voice.muted.v1',
  schema,
  initial: (): v.InferOutput<typeof schema> => ({ roomId: '', seats: [] }),
})

/**
 * A shared array, so that rooms without saved mutes get the same reference on each render.
 */
const NO_SEATS: readonly VoiceSeat[] = []

export function useMutedSeats(roomId: string) {
  const savedMutes = useLocalRecord(mutedSeats)
  return {
    muted: savedMutes.roomId === roomId ? savedMutes.seats : NO_SEATS,
    setMuted(seat: VoiceSeat, isMuted: boolean): void {
      mutedSeats.update((savedMutes) => {
        // Taking the seat out first prevents duplicates: muting P2 in [P2, P3] gives [P3, P2].
        const otherSeats =
          savedMutes.roomId === roomId ? savedMutes.seats.filter((mutedSeat) => mutedSeat !== seat) : []
        return { roomId, seats: isMuted ? [...otherSeats, seat] : otherSeats }
      })
    },
  }
}
