import type { TableTierId } from '../../economy/catalogues/tableTiers'
import type { TableHandlers, TableView } from '../../engine/view/tableView'
import { TrumpRevealCinematic } from '../cinematics/TrumpRevealCinematic'
import { TrumpRevealCeremony } from '../panels/TrumpRevealCeremony'
import { type TableRuleProfile, VELMORA304_TABLE_PROFILE } from '../profile/tableRuleProfile'
import { RuleProfileContext } from '../profile/useRuleProfile'
import type { MatchRecord } from '../records/tableRecorder'
import { useTableRecords } from '../records/useTableRecords'
import { Deferred } from '../stage/nextFrame'
import { PlayTableStage } from '../stage/PlayTableStage'
import { SEAT_ANCHORS } from '../stage/tableGeometry'
import { TableToast } from '../trick/TableToast'
import { HandAndTrick } from './HandAndTrick'
import { HandOpening } from './HandOpening'
import type { SeatChatEntry } from './SeatBubbles'
import { TableDecisions } from './TableDecisions'
import { ContinuationVote, TableResults } from './TableResults'
import type { SeatExtras } from './TableSeats'
import { TableSurroundings } from './TableSurroundings'
import { TrickWinnerNotice } from './TrickWinnerNotice'
import { TrumpFlight } from './TrumpFlight'
import { usePublishTableActivity } from './tableActivity'
import { useStableHandlers } from './useStableHandlers'
import { useTableTransitions } from './useTableTransitions'
import { useTimeoutNotice } from './useTimeoutNotice'

export interface PlayTableProps extends SeatExtras {
  state: TableView
  on: TableHandlers
  ruleProfile?: TableRuleProfile
  /** How the match is recorded in the player's history. `null` records nothing, for tables without a match. */
  matchRecord?: MatchRecord | null
  reducedMotion?: boolean
  /** Whether playable cards are highlighted. The default is true. */
  marksPlayable?: boolean
  /** The id of the recommended card. */
  suggestedCardId?: string | null
  /** The tutorial's explanation for all unplayable cards. Without it, the explanations follow from the rules. */
  reason?: string
  /**
   * False if the winner of the bidding must keep the trump suit closed, whatever the value of the bid. The dialog then
   * explains the reason.
   */
  openTrumpAllowed?: boolean
  deckId?: string
  tableTier?: TableTierId
  seatChats?: readonly SeatChatEntry[]
  isSpectator?: boolean
  otherSpectatorCount?: number
}

const QUICK_PLAY: MatchRecord = { mode: 'quickplay' }

/**
 * A complete table. `state` contains everything that is visible, and each action of the player calls a handler in `on`.
 */
export function PlayTable(props: PlayTableProps) {
  const { state, ruleProfile = VELMORA304_TABLE_PROFILE, matchRecord = QUICK_PLAY, reducedMotion = false } = props
  const { seats, revealCeremony } = state
  const { notice, handlers: on } = useTimeoutNotice(state, useStableHandlers(props.on), matchRecord !== null)
  const { opening, reveal, quips } = useTableTransitions(state)
  useTableRecords(state, ruleProfile.gameId, matchRecord)
  usePublishTableActivity(matchRecord && state.phase)
  const mySeat = seats.find((seat) => seat.isLocalPlayer)
  const dealer = seats.find((seat) => seat.isDealer)
  return (
    <RuleProfileContext value={ruleProfile}>
      <PlayTableStage
        reducedMotion={reducedMotion}
        dealerXY={dealer && SEAT_ANCHORS[dealer.position]}
        deckId={props.deckId}
        tableTier={props.tableTier}
        isSpectator={props.isSpectator}
        otherSpectatorCount={props.otherSpectatorCount}
      >
        <TableSurroundings
          view={state}
          on={on}
          quips={quips}
          seatChats={props.seatChats}
          voiceActiveSeats={props.voiceActiveSeats}
          voiceLocallyMutedSeats={props.voiceLocallyMutedSeats}
          seatRivalries={props.seatRivalries}
        />
        <HandAndTrick
          view={state}
          on={on}
          marksPlayable={props.marksPlayable}
          suggestedCardId={props.suggestedCardId}
          reason={props.reason}
          // On private tables, `BidAnnouncer` announces bids and passes.
          announcesBids={matchRecord?.mode === 'quickplay'}
        />
        <TableDecisions view={state} on={on} openTrumpAllowed={props.openTrumpAllowed} />
        <TrickWinnerNotice view={state} />
        {opening.count > 0 && (
          <Deferred key={`opening ${opening.count}`} frames={3}>
            <HandOpening isMatchBegin={opening.isMatchBegin} seats={seats} />
          </Deferred>
        )}
        <TrumpRevealCinematic suit={reveal.suit} fireKey={reveal.count} />
        <TableToast toast={state.toast ?? notice} />
        <TableResults view={state} on={on} />
        {revealCeremony && (
          <Deferred frames={2}>
            <TrumpRevealCeremony
              {...revealCeremony}
              isMine={mySeat !== undefined && mySeat.id === revealCeremony.trumpOwner}
              ownerName={seats.find((seat) => seat.id === revealCeremony.trumpOwner)?.name}
            />
          </Deferred>
        )}
        {reveal.flight && <TrumpFlight key={`flight ${reveal.count}`} {...reveal.flight} />}
      </PlayTableStage>
      <ContinuationVote view={state} on={on} />
    </RuleProfileContext>
  )
}
