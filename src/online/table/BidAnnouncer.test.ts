/*
 * Feeds successive table snapshots to `addNewBids`, handing each result to the next call, and
 * checks which sentences have accumulated for the local player P1.
 */
import { expect, it } from 'vitest'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { addNewBids } from './BidAnnouncer'

const player = { ready: true, isBot: false, botTookOver: false, connected: true, handSize: 4 }
/**
 * Only P2 needs an entry in `players`, because P1 is the local player and is announced as "You".
 */
const table: RoomPublicSnapshot = {
  roomId: 'TABLE1',
  hostPlayerId: 'P1',
  phase: 'FIRST_ASKING',
  revision: 1,
  handNumber: 1,
  dealer: 'P4',
  players: [{ ...player, playerId: 'P2', displayName: 'Bea', teamId: 'TeamB' }],
}
const ask = (playerId: 'P1' | 'P2', action: 'ASK' | 'PASS_ASK') =>
  ({ playerId, action, windowPhase: 'FIRST_PHASE' }) as const
const bid = (playerId: 'P1' | 'P2', value: number) => ({
  playerId,
  value,
  teamId: playerId === 'P1' ? ('TeamA' as const) : ('TeamB' as const),
})

it('announces each bid once, with its value, and starts again with the next deal', () => {
  // The fourth state raises the bid to 90 without a new entry in `askHistory`, and no sentence is
  // expected for it. The last state adds a pass and has no `currentBid`.
  const states: RoomPublicSnapshot[] = [
    table,
    { ...table, askHistory: [ask('P1', 'ASK')], currentBid: bid('P1', 60) },
    { ...table, askHistory: [ask('P1', 'ASK'), ask('P2', 'ASK')], currentBid: bid('P2', 80) },
    { ...table, askHistory: [ask('P1', 'ASK'), ask('P2', 'ASK')], currentBid: bid('P1', 90) },
    { ...table, askHistory: [ask('P1', 'ASK'), ask('P2', 'ASK'), ask('P2', 'PASS_ASK')] },
  ]
  // Starts from null, as there are no earlier announcements before the first snapshot.
  const announcements = states.reduce<ReturnType<typeof addNewBids> | null>(
    (spoken, state) => addNewBids(spoken, state, 'P1'),
    null,
  )
  expect(announcements?.announcements).toEqual(['You bid 60', 'Bea bids 80', 'Bea passes'])
  // Hand number 2 with an empty history drops the three sentences of the first hand.
  expect(addNewBids(announcements, { ...table, handNumber: 2, askHistory: [] }, 'P1').announcements).toEqual([])
})
