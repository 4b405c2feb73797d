import { NEXT_SEAT } from '../../engine/rules/seats'
import type { WaitingRoomState } from './lobby'

/** Returns the announcements for screen readers when another player joins, leaves or is ready. */
export function roomAnnouncements(before: WaitingRoomState | null, room: WaitingRoomState): string[] {
  const { players, mySeat, isOpen } = room
  // The first snapshot contains the players who were there already.
  if (!before || before.players.length === 0 || !mySeat || !isOpen) return []
  const partnerSeat = NEXT_SEAT[NEXT_SEAT[mySeat]]
  // Players can change their seats, so they are compared by their names.
  const left = before.players.filter((player) => !players.some(({ displayName }) => displayName === player.displayName))
  const others = players.filter(({ playerId }) => playerId !== mySeat)
  return [
    ...left.map(({ displayName }) => `${displayName} has left`),
    ...others.flatMap(({ playerId, displayName, ready }) => {
      const earlier = before.players.find((player) => player.displayName === displayName)
      if (earlier?.playerId !== playerId)
        return [`${displayName} sits down as your ${playerId === partnerSeat ? 'partner' : 'opponent'}`]
      return ready && !earlier.ready ? [`${displayName} is ready`] : []
    }),
  ]
}
