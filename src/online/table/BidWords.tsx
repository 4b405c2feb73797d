/*
 * Keeps a polite live list of what the other players bid or pass during a deal. The list starts
 * empty at mount, and each frame with a public snapshot then goes through a pure function that
 * appends the new sentences. A new deal replaces the list.
 */
import { useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'

type Spoken = { deal: string; count: number; words: readonly string[] }

/**
 * Adds announcements of the other players' new bids. Earlier announcements are kept, because the snapshot contains the
 * value of the latest bid only.
 */
export function withNewAsks(before: Spoken | null, table: RoomPublicSnapshot, mySeat: SeatId): Spoken {
  const { askHistory = [], currentBid, players, handNumber, dealer } = table
  const deal = `${handNumber} ${dealer}`
  // A history shorter than the count already handled cannot be a continuation, so it is read again
  // from its start.
  const isGoingOn = before?.deal === deal && before.count <= askHistory.length
  // Bids from before a page load are not announced.
  const heard = isGoingOn ? before.count : before ? 0 : askHistory.length
  const words = askHistory.slice(heard).flatMap(({ playerId, action }) => {
    // The player's own bids give no sentence, but they still count as handled.
    if (playerId === mySeat) return []
    const name = players.find((player) => player.playerId === playerId)?.displayName ?? playerId
    if (action === 'PASS_ASK') return [`${name} passes`]
    return [currentBid?.playerId === playerId ? `${name} bids ${currentBid.value}` : `${name} bids`]
  })
  // Having no new words is not enough to keep the old state: after an own bid the count still has
  // to move from, say, 2 to 3.
  if (isGoingOn && words.length === 0 && heard === askHistory.length) return before
  return { deal, count: askHistory.length, words: isGoingOn ? [...before.words, ...words] : words }
}

interface BidWordsProps {
  socket: Pick<GameSocket, 'onFrame'>
  table: RoomPublicSnapshot
  mySeat: SeatId
}

/** Announces each bid to screen readers. */
export function BidWords({ socket, table, mySeat }: BidWordsProps) {
  const [spoken, setSpoken] = useState(() => withNewAsks(null, table, mySeat))
  useSocketFrames(socket, ({ publicSnapshot }) => {
    if (publicSnapshot) setSpoken((spoken) => withNewAsks(spoken, publicSnapshot, mySeat))
  })
  return (
    <ol className="v-unseen" aria-live="polite" aria-label="Bids" data-testid="bid-words">
      {spoken.words.map((words, place) => (
        <li key={place}>{words}</li>
      ))}
    </ol>
  )
}
