import type { ComponentProps } from 'react'
import type { TableSeat } from '../../engine/view/tableView'
import { BidResultNotice } from '../panels/BidResultNotice'
import type { BidResult } from '../panels/bidResultNoticeModel'
import { TrumpOpeningNotice } from '../panels/TrumpOpeningNotice'

interface TableNoticesProps {
  seats: readonly TableSeat[]
  trumpOpening: ComponentProps<typeof TrumpOpeningNotice>['notice']
  bidResult: BidResult | null
}

/** What happened just now, told beside the table to whoever sits at it. */
export function TableNotices({ seats, trumpOpening, bidResult }: TableNoticesProps) {
  const nameOf = (id?: string) => seats.find((seat) => seat.id === id)?.name ?? ''
  const me = seats.find((seat) => seat.isLocalPlayer)
  return (
    <>
      <TrumpOpeningNotice notice={trumpOpening} ownerName={nameOf(trumpOpening?.owner)} />
      <BidResultNotice
        notice={bidResult}
        bidderName={nameOf(bidResult?.bidder)}
        localTeam={me?.team ?? null}
        localSeat={me?.id ?? null}
      />
    </>
  )
}
