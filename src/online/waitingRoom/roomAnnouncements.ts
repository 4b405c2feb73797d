import { partnerOf } from '../../engine/rules/seats'
import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import type { WaitingRoomState } from './lobby'

/** Returns the player with the same seat and name. Several players can have the same name. */
const findPlayer = ({ players }: WaitingRoomState, { playerId, displayName }: RoomPlayer) =>
  players.find((player) => player.playerId === playerId && player.displayName === displayName)

/** Returns the announcements for screen readers when another player joins, leaves or is ready. */
export function roomAnnouncements(before: WaitingRoomState | null, room: WaitingRoomState): string[] {
  const { mySeat, isOpen } = room
  // The first snapshot contains the players who were there already.
  if (!before || before.players.length === 0 || !mySeat || !isOpen) return []
  const partnerSeat = partnerOf(mySeat)
  const isOther = ({ playerId }: RoomPlayer) => playerId !== mySeat
  const gone = before.players.filter((player) => isOther(player) && !findPlayer(room, player))
  const newNames = room.players.filter((player) => !findPlayer(before, player)).map(({ displayName }) => displayName)
  // Players who have only changed their seat have not left.
  const left = gone.filter(({ displayName }) => !newNames.includes(displayName))
  return [
    ...left.map(({ displayName }) => `${displayName} has left`),
    ...room.players.filter(isOther).flatMap((player) => {
      const { playerId, displayName, ready } = player
      const earlier = findPlayer(before, player)
      if (!earlier) return [`${displayName} sits down as your ${playerId === partnerSeat ? 'partner' : 'opponent'}`]
      return ready && !earlier.ready ? [`${displayName} is ready`] : []
    }),
  ]
}
