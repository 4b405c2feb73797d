/*
 * Turns the bid history in table snapshots into sentences for screen readers. The history at mount
 * is only the starting point, and each later frame with a public snapshot is compared with the
 * state reached so far. Sentences pile up during a deal, and a second function picks out those
 * that the live region has not received yet.
 */
import { useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomPublicSnapshot } from '../../engine/wire/roomSnapshots'
import { LiveRegion } from '../../table/frame/LiveRegion'
import { type GameSocket, useSocketFrames } from '../socket/useGameSocket'

type AnnouncedBids = { deal: string; count: number; announcements: readonly string[] }

/**
 * Adds announcements of new bids. Earlier announcements are kept, because the snapshot contains the
 * value of the latest bid only.
 */
export function addNewBids(before: AnnouncedBids | null, table: RoomPublicSnapshot, mySeat: SeatId): AnnouncedBids {
  const { askHistory = [], currentBid, players, handNumber, dealer } = table
  const deal = `${handNumber} ${dealer}`
  const isSameDeal = before?.deal === deal && before.count <= askHistory.length
  // Bids from before a page load are not announced.
  const announcedCount = isSameDeal ? before.count : before ? 0 : askHistory.length
  const announcements = askHistory.slice(announcedCount).map(({ playerId, action }) => {
    const isOwn = playerId === mySeat
    const name = isOwn ? 'You' : (players.find((player) => player.playerId === playerId)?.displayName ?? playerId)
    if (action === 'PASS_ASK') return `${name} ${isOwn ? 'pass' : 'passes'}`
    // A bidder who has already been outbid gets no value, and trim() then removes the space left
    // at the end. With a current bid of 80 by Ann the text is "Ann bids 80", otherwise "Ann bids".
    return `${name} ${isOwn ? 'bid' : 'bids'} ${currentBid?.playerId === playerId ? currentBid.value : ''}`.trim()
  })
  // Returning the same object lets React skip the update when a frame brings no new bid.
  if (isSameDeal && announcements.length === 0) return before
  return {
    deal,
    count: askHistory.length,
    announcements: isSameDeal ? [...before.announcements, ...announcements] : announcements,
  }
}

function newAnnouncements(before: AnnouncedBids | null, { deal, announcements }: AnnouncedBids): readonly string[] {
  return announcements.slice(before?.deal === deal ? before.announcements.length : 0)
}

interface BidAnnouncerProps {
  socket: Pick<GameSocket, 'onFrame'>
  table: RoomPublicSnapshot
  mySeat: SeatId
}

/** Announces each bid to screen readers. */
export function BidAnnouncer({ socket, table, mySeat }: BidAnnouncerProps) {
  const [announced, setAnnounced] = useState(() => addNewBids(null, table, mySeat))
  useSocketFrames(socket, ({ publicSnapshot }) => {
    // The updater form builds on the result of the previous frame, even if several frames arrive
    // before the next render.
    if (publicSnapshot) setAnnounced((before) => addNewBids(before, publicSnapshot, mySeat))
  })
  return <LiveRegion state={announced} announcementsFor={newAnnouncements} label="Bids" testId="bid-words" />
}
