import { useEffect, useRef, useState } from 'react'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { createTableSounds } from '../../table/match/tableSounds'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'
import { roomSoundEvents } from './roomSoundEvents'

const TRICK_FLY_SOUND_DELAY_MS = 1200
/** The times at which the four cards of a trick reach the winner's pile, counted from the last card that was played. */
const CARD_LANDING_TIMES_MS = [1740, 1810, 1880, 1950]

/** Plays the sounds of an online table. */
export function useRoomSounds(socket: GameSocket, firstSnapshot: RoomPublicSnapshot): void {
  const [sounds] = useState(() =>
    createTableSounds({ flyMs: TRICK_FLY_SOUND_DELAY_MS, ticksMs: CARD_LANDING_TIMES_MS }),
  )
  const before = useRef<RoomPublicSnapshot | null>(null)
  const playSoundsFor = (table: RoomPublicSnapshot) => {
    sounds.playFor(roomSoundEvents(before.current, table).map((kind) => ({ kind })))
    before.current = table
  }
  const playFirstSounds = useRef(() => playSoundsFor(firstSnapshot))
  useEffect(() => {
    playFirstSounds.current()
    return sounds.stop
  }, [sounds])
  useSocketFrames(socket, ({ publicSnapshot }) => publicSnapshot && playSoundsFor(publicSnapshot))
}
