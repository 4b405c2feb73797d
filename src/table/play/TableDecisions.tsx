/*
 * Chooses from the phase which dialog is shown before play, and translates the view and the rule
 * profile into its props. Bidding and the choice of trump exclude each other, and both wait two
 * frames before they render. The dialogs also appear while another player decides; `isLocal` tells
 * them whether the local player is the one to act.
 */
import type { TABLE_PHASE, TableHandlers, TableView } from '../../engine/view/tableView'
import { BidPanel } from '../panels/BidPanel'
import { OpenClosedModal } from '../panels/OpenClosedModal'
import { useRuleProfile } from '../profile/useRuleProfile'
import { defaultBidUi } from '../stage/defaultBidUi'
import { isOwnBid } from '../stage/isOwnBid'
import { Deferred } from '../stage/nextFrame'
import { pickedTrumpOf } from '../stage/pickedTrumpOf'

interface TableDecisionsProps {
  view: TableView
  on: TableHandlers
  /**
   * False if the winner of the bidding must keep the trump suit closed, although the bid is high enough for an open
   * one.
   */
  openTrumpAllowed?: boolean
}

/**
 * These phases also select the list of bids from which the highest is passed on as `hot`.
 */
const FIRST_BID_PHASES: readonly TABLE_PHASE[] = ['FIRST_ASK_OPEN', 'FIRST_OUTBID']
const HIGH_BID_PHASES: readonly TABLE_PHASE[] = ['HIGH_ASK_INITIAL', 'HIGH_ASK_COUNTER']

/**
 * The dialogs before the first card is played: the bid, and the choice between an open and a closed trump suit. They
 * render after the hand and before the other players.
 */
export function TableDecisions({ view, on, openTrumpAllowed }: TableDecisionsProps) {
  const { phase, legalBidValues, bidUI } = view
  const { bidPanelWithoutValues } = useRuleProfile()
  // The keys `trump` and `bid` differ, so a change between the dialogs mounts a new `Deferred`.
  // Within the bidding the key stays, and the panel keeps its state.
  if (phase === 'OPEN_CLOSED_DECISION')
    return (
      <Deferred key="trump" frames={2}>
        <TrumpDecision view={view} on={on} openTrumpAllowed={openTrumpAllowed} />
      </Deferred>
    )
  const isBidding = FIRST_BID_PHASES.includes(phase) || HIGH_BID_PHASES.includes(phase)
  // Without legal values the panel needs both a profile that permits this and a local player who
  // is active.
  const hasPanel = legalBidValues.length > 0 || (bidPanelWithoutValues && bidUI?.isLocalActive)
  return isBidding && hasPanel ? (
    <Deferred key="bid" frames={2}>
      <Bidding view={view} on={on} />
    </Deferred>
  ) : null
}

function Bidding({ view, on }: TableDecisionsProps) {
  const { phase, seats, legalBidValues } = view
  // If the profile has `trumpPickedWithBid`, a selected value alone is not enough to confirm: a
  // trump card must be picked as well.
  const { firstPhaseBids, secondPhaseBids, trumpPickedWithBid } = useRuleProfile()
  const { isLocalActive, canPass, passCountsForPartner, selectedValue, pickedTrump } = view.bidUI ?? defaultBidUi(view)
  const isFirst = FIRST_BID_PHASES.includes(phase)
  const activeSeat = seats.find((seat) => seat.isActive)
  // The local player's seat can be active without controls. Their own name is then left out, and
  // the panel gets 'Opponent'.
  const isMeWithoutControls = activeSeat?.isLocalPlayer && !isLocalActive
  return (
    <BidPanel
      phase1={isFirst}
      values={legalBidValues}
      selected={selectedValue}
      hot={Math.max(...(isFirst ? firstPhaseBids : secondPhaseBids))}
      candidates={view.trumpPickCandidates}
      pickedTrump={pickedTrump}
      bidder={(!isMeWithoutControls && activeSeat?.name) || 'Opponent'}
      isLocal={isLocalActive}
      timerSec={view.phaseTimerSeconds}
      timerTotal={view.phaseTimerTotal}
      canPass={canPass}
      isOwnBid={isOwnBid(view)}
      passCountsForPartner={passCountsForPartner}
      canConfirm={selectedValue !== undefined && (!trumpPickedWithBid || pickedTrump !== undefined)}
      on={on}
    />
  )
}

function TrumpDecision({ view, on, openTrumpAllowed = true }: TableDecisionsProps) {
  const { seats, currentBid, phaseTimerSeconds } = view
  const { openTrumpMinBid } = useRuleProfile()
  // Without a current bid there is no bidder, and the dialog is treated as somebody else's.
  const bidder = seats.find((seat) => seat.id === currentBid?.bidder)
  // A minimum of null permits every bid, and a missing bid counts as 0. If the minimum were 100,
  // 90 would fail and 100 would pass. The result is also passed on separately from `openAllowed`,
  // so the dialog can tell a low bid from a ban by `openTrumpAllowed`.
  const isBidHighEnough = openTrumpMinBid === null || (currentBid?.value ?? 0) >= openTrumpMinBid
  return (
    <OpenClosedModal
      isLocal={bidder?.isLocalPlayer ?? false}
      bidder={bidder?.name || 'Bidder'}
      timerSec={phaseTimerSeconds}
      openAllowed={isBidHighEnough && openTrumpAllowed}
      isBidHighEnough={isBidHighEnough}
      candidates={view.trumpPickCandidates}
      pickedTrump={pickedTrumpOf(view)}
      on={on}
    />
  )
}
