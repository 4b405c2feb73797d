/*
 * Checks what a screen reader is told when one snapshot of the room follows another. Each case
 * gives the room before, the room after and the texts that roomAnnouncements must return, with the
 * reader at seat P1. The rooms differ just in their players, so the comparison of seat, name and
 * ready flag decides the result.
 */
import { expect, it } from 'vitest'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import { deriveWaitingRoomState } from './lobby'
import { roomAnnouncements } from './roomAnnouncements'

/**
 * Seat, name and ready flag are what the comparison reads. The team stays TeamA even for an
 * opponent, because partner or opponent follows from the seat number.
 */
const player = (playerId: SeatId, displayName: string, ready = false): RoomPlayer => ({
  ...{ playerId, displayName, ready },
  ...{ teamId: 'TeamA', isBot: false, botTookOver: false, connected: true, handSize: 0 },
})
/**
 * Starts from the state derived for seat P1 without a snapshot, so that mySeat is set, and then
 * replaces the players.
 */
const roomWith = (...players: RoomPlayer[]) => ({ ...deriveWaitingRoomState(null, 'P1'), players })
const me = player('P1', 'Meera')

// In the changed seat case, Asha at P3 is gone but the name is new at P2, so "has left" is
// suppressed and one text remains. With two Ashas, P3 is found again by seat and name, so the name
// is not new and the missing P2 is announced.
it.each([
  ['the players who were there already', roomWith(), roomWith(me, player('P3', 'Asha')), []],
  ['a partner', roomWith(me), roomWith(me, player('P3', 'Asha')), ['Asha sits down as your partner']],
  [
    'a changed seat',
    roomWith(me, player('P3', 'Asha')),
    roomWith(me, player('P2', 'Asha')),
    ['Asha sits down as your opponent'],
  ],
  ['a ready player', roomWith(me, player('P3', 'Asha')), roomWith(me, player('P3', 'Asha', true)), ['Asha is ready']],
  ['a player who leaves', roomWith(me, player('P3', 'Asha')), roomWith(me), ['Asha has left']],
  [
    'nothing while two players have the same name',
    roomWith(me, player('P2', 'Asha'), player('P3', 'Asha', true)),
    roomWith(me, player('P2', 'Asha'), player('P3', 'Asha', true)),
    [],
  ],
  [
    'one of two players with the same name',
    roomWith(me, player('P2', 'Asha'), player('P3', 'Asha')),
    roomWith(me, player('P3', 'Asha')),
    ['Asha has left'],
  ],
  ['not the own new name', roomWith(me), roomWith(player('P1', 'Queen')), []],
])('announces %s', (_, before, room, announcements) => expect(roomAnnouncements(before, room)).toEqual(announcements))
