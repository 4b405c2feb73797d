/*
 * Passes the results of the bidding and of the trump opening to their notices, with seat ids
 * resolved to player names. The trump notice is mounted only while there is an opening, three
 * frames late, whereas the bid notice stays mounted and receives null when there is no result.
 */
import type { ComponentProps } from 'react'
import type { TableSeat } from '../../engine/view/tableView'
import { BidResultNotice } from '../panels/BidResultNotice'
import type { BidResult } from '../panels/bidResultNoticeModel'
import { TrumpOpeningNotice } from '../panels/TrumpOpeningNotice'
import { Deferred } from '../stage/nextFrame'

interface TableNoticesProps {
  seats: readonly TableSeat[]
  trumpOpening: ComponentProps<typeof TrumpOpeningNotice>['notice'] | null
  bidResult: BidResult | null
}

/**
 * Announces who has won the bidding and who has revealed the trump card. The notices appear after the table itself has
 * been updated.
 */
export function TableNotices({ seats, trumpOpening, bidResult }: TableNoticesProps) {
  // Without a bid result the id is undefined, so no seat matches and the name is empty.
  const nameOf = (id?: string) => seats.find((seat) => seat.id === id)?.name ?? ''
  const mySeat = seats.find((seat) => seat.isLocalPlayer)
  return (
    <>
      {trumpOpening && (
        <Deferred frames={3}>
          <TrumpOpeningNotice notice={trumpOpening} ownerName={nameOf(trumpOpening.owner)} />
        </Deferred>
      )}
      <BidResultNotice
        notice={bidResult}
        bidderName={nameOf(bidResult?.bidder)}
        localTeam={mySeat?.team ?? null}
        localSeat={mySeat?.id ?? null}
      />
    </>
  )
}
