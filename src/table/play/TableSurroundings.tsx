/*
 * Renders the score chips, corner controls, seats and speech bubbles from a view that lags one
 * frame behind the one passed in. The outer component delays the view and hands it to a memoized
 * inner one, which derives the local team and spreads the view over its children. Chips and corner
 * controls are put off further through Deferred, while seats and bubbles mount with the inner
 * component.
 */
import { memo } from 'react'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { HudPhaseChip } from '../hud/HudPhaseChip'
import { HudTeamScoreChip } from '../hud/HudTeamScoreChip'
import { BiddingTeamRequirementChip, NonBiddingTeamRequirementChip } from '../hud/TeamRequirementChip'
import { CornerControls } from '../seats/CornerControls'
import { currentTrickNumber, TRICKS_PER_HAND } from '../stage/currentTrickNumber'
import { Deferred, useNextFrame } from '../stage/nextFrame'
import { SeatBubbles, type SeatChatEntry } from './SeatBubbles'
import { type SeatExtras, TableSeats } from './TableSeats'
import type { TableTransitions } from './tableTransitions'

interface TableSurroundingsProps extends SeatExtras {
  view: TableView
  on: TableHandlers
  quips: TableTransitions['quips']
  seatChats?: readonly SeatChatEntry[]
}

/** Everything around the cards: the score, the buttons and the players. Renders one frame after the cards. */
export function TableSurroundings({ view, ...rest }: TableSurroundingsProps) {
  // Only the view is delayed; handlers, quips and chats in the rest reach the inner component at
  // once, so they can be newer than the view.
  return <Surroundings view={useNextFrame(view)} {...rest} />
}

const Surroundings = memo(function Surroundings(props: TableSurroundingsProps) {
  // The rest holds just the SeatExtras fields, so a field added there reaches TableSeats without a
  // change here.
  const { view, on, quips, seatChats, ...seatExtras } = props
  const { phase, seats, score } = view
  // Null if no seat is local.
  const localTeam = seats.find((seat) => seat.isLocalPlayer)?.team ?? null
  return (
    <>
      <Deferred>
        <HudTeamScoreChip side="left" team="A" localTeam={localTeam} score={score.teamA} />
        <HudPhaseChip
          bid={view.currentBid}
          trump={view.trump}
          trickNo={view.trickWinner?.trickNumber ?? currentTrickNumber(view)}
          totalTricks={TRICKS_PER_HAND}
        />
        <HudTeamScoreChip side="right" team="B" localTeam={localTeam} score={score.teamB} />
        {view.nonBidReq && <NonBiddingTeamRequirementChip model={view.nonBidReq} localTeam={localTeam} />}
        {view.bidReq && <BiddingTeamRequirementChip model={view.bidReq} localTeam={localTeam} />}
      </Deferred>
      <Deferred frames={2}>
        <CornerControls {...view.cornerControls} on={on} onSelectReaction={on.onSelectReaction} />
      </Deferred>
      <TableSeats phase={phase} seats={seats} on={on} {...seatExtras} />
      <SeatBubbles seats={seats} quips={quips} chats={seatChats} />
    </>
  )
})
