import { type CSSProperties, type ReactNode, useEffect, useId, useRef, useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { REMATCH_WINDOW_MS } from '../../engine/wire/rematch'
import { Button } from '../../shell/controls/Button'
import { useTimePassed } from '../../table/cinematics/useTimePassed'
import { LiveRegion } from '../../table/frame/LiveRegion'
import { requestFocus } from '../../table/hand/requestFocus'
import { useStageFlag } from '../../table/stage/stageFlags'
import { ProgressRing } from '../table/ProgressRing'
import { MATCH_RESULT_IDS } from './MatchResult'
import type { RematchVotes } from './rematchVoting'
import '../../shell/controls/layout.css'
import './RematchModal.css'

const NEXT_TABLE_TIMEOUT_MS = 10_000
const VOTE_SYMBOLS = { confirmed: '✓', left: '✕', idle: '', free: '+' }
const BOT_SEAT_LABEL = 'A computer player'
const BUILDING_TITLE = 'Building new table…'

interface RematchModalProps {
  seatVotes: RematchVotes
  seatIds: readonly SeatId[]
  /** The seats of players who left or are away. Bots take these seats in the rematch. */
  freeSeats?: readonly SeatId[]
  displayNames: Partial<Record<SeatId, string>>
  /** The seats of players who are disconnected. */
  awaySeats?: readonly SeatId[]
  /** The reactions that are currently shown. */
  reactions?: Partial<Record<SeatId, string>>
  localSeatId: SeatId
  /** The name of the host, whose page creates the next table. Not set on the host's own page. */
  hostName?: string
  msRemaining?: number
  onRematchConfirm: () => void
  /** True while the request to leave is pending. */
  isLeaving?: boolean
  onLeave: () => void
  onLobby?: () => void
  /** Lets the host start the rematch without the players who have not voted in time. */
  onStartWithoutMissing?: () => void
  /** True once the players who were ready have moved to the next table. */
  hasNextTable?: boolean
  /** True once the rematch has started. Nobody can join it any more. */
  hasNextBegun?: boolean
  /** Moves the player's seat in the rematch to this page. Set if the player is using it on another page or device. */
  onPlayHere?: () => void
  /** True while this page is disconnected. */
  isOffline?: boolean
  /** The reason why the table has closed. Votes are no longer possible then. */
  closedBecause?: string
  /** The panel with the result of the match. */
  children?: ReactNode
  /** The buttons for sound, reactions and chat, and the latest unread message. */
  chatControls?: ReactNode
}

/** Counts the votes and derives the state of the dialog from them. */
function countVotes({ seatVotes, seatIds, freeSeats = [], hasNextBegun, localSeatId, ...props }: RematchModalProps) {
  const voteOf = (seat: SeatId) => (freeSeats.includes(seat) ? 'free' : seatVotes[seat])
  const count = (vote: ReturnType<typeof voteOf>) => seatIds.filter((seat) => voteOf(seat) === vote).length
  const [confirmed, left, total] = [count('confirmed'), count('left'), seatIds.length - count('free')]
  const allConfirmed = confirmed === total && !hasNextBegun && !props.closedBecause
  const { msRemaining = REMATCH_WINDOW_MS, hasNextTable } = props
  return {
    voteOf,
    confirmed,
    left,
    total,
    allConfirmed,
    isReady: voteOf(localSeatId) === 'confirmed',
    isLate: (msRemaining <= 0 || hasNextTable) && !allConfirmed,
  }
}

/**
 * Shows the result of a match and the vote on a rematch. Covers only the table, so that players can talk while they
 * decide.
 */
export function RematchModal(props: RematchModalProps) {
  const titleId = useId()
  const panel = useRef<HTMLElement>(null)
  useStageFlag('result')
  useEffect(() => requestFocus({ find: () => panel.current, isModal: true }), [])
  return (
    <section
      ref={panel}
      className="rematch"
      tabIndex={-1}
      // Screen readers read the name when the panel receives the focus: who has won, and the question.
      aria-labelledby={[...MATCH_RESULT_IDS, titleId].join(' ')}
      data-testid="rematch-modal"
      data-all-confirmed={countVotes(props).allConfirmed ? 'true' : undefined}
    >
      <LiveRegion state={props} announcementsFor={newVotes} label="Votes" testId="rematch-votes" />
      <div className="v-sheet rematch-card">
        {props.children}
        <div className="rematch-vote">
          {props.closedBecause ? (
            <ClosedTable {...props} titleId={titleId} />
          ) : (
            <VotePanel {...props} titleId={titleId} />
          )}
        </div>
      </div>
      {props.chatControls}
    </section>
  )
}

/** Returns the other players' new votes for screen readers. */
function newVotes(before: RematchModalProps | null, props: RematchModalProps): string[] {
  if (!before) return []
  const { seatIds, displayNames, localSeatId } = props
  const [votesBefore, votes] = [before, props].map(countVotes)
  const texts = seatIds.flatMap((seat) => {
    const vote = votes.voteOf(seat)
    if (seat === localSeatId || vote === votesBefore.voteOf(seat)) return []
    const name = displayNames[seat] || seat
    return vote === 'confirmed' ? [`${name} is ready`] : vote === 'left' ? [`${name} has left`] : []
  })
  return votes.allConfirmed && !votesBefore.allConfirmed ? [...texts, BUILDING_TITLE] : texts
}

type RematchPartProps = RematchModalProps & { titleId: string }

function ClosedTable({ titleId, closedBecause, isLeaving, onLeave, onLobby }: RematchPartProps) {
  return (
    <>
      <h2 className="v-heading" id={titleId} data-testid="rematch-modal-title">
        This table has closed
      </h2>
      <p className="v-note" role="status" data-testid="rematch-modal-closed">
        {closedBecause} Open a new one to play on.
      </p>
      <div className="rematch-ways">
        <Button tone="gold" busy={isLeaving} data-testid="rematch-modal-leave" onClick={onLeave}>
          New table
        </Button>
        <Button disabled={isLeaving} data-testid="rematch-modal-lobby" onClick={onLobby}>
          Lobby
        </Button>
      </div>
    </>
  )
}

function VotePanel({ titleId, ...props }: RematchPartProps) {
  const { seatIds, freeSeats = [], awaySeats = [], reactions = {}, displayNames, localSeatId, hasNextBegun } = props
  const { msRemaining = REMATCH_WINDOW_MS } = props
  const { voteOf, confirmed, left, total, allConfirmed, isReady, isLate } = countVotes(props)
  const [isStarting, setIsStarting] = useState(false)
  const startWithoutMissing = () => {
    setIsStarting(true)
    props.onStartWithoutMissing?.()
  }
  const leaveButton = (
    <Button
      tone={hasNextBegun ? 'gold' : 'quiet'}
      busy={props.isLeaving}
      data-testid="rematch-modal-leave"
      onClick={props.onLeave}
    >
      {isLate ? 'New table' : 'Leave'}
    </Button>
  )
  return (
    <>
      <div className="rematch-head">
        <RematchRing progress={1 - msRemaining / REMATCH_WINDOW_MS} count={confirmed} total={total} />
        <div>
          <h2 className="v-heading" id={titleId} data-testid="rematch-modal-title">
            {allConfirmed ? BUILDING_TITLE : hasNextBegun ? 'The next match has begun' : 'Play again?'}
          </h2>
          {allConfirmed ? (
            <p className="v-note">
              {freeSeats.length === 0 ? 'All four players' : 'All who are here have'} confirmed. Same seats, fresh deal.
            </p>
          ) : hasNextBegun ? null : (
            <p className="v-note" translate="no">
              <strong>{confirmed}</strong> / <strong>{total}</strong> ready
              {left > 0 && ` · ${left} left`} · {Math.max(0, Math.ceil(msRemaining / 1000))}s
            </p>
          )}
        </div>
      </div>
      <ul data-testid="rematch-modal-seats">
        {seatIds.map((seat) => (
          <li
            key={seat}
            className="v-row v-note"
            style={{ '--voice': `var(--voice-level-${seat}, 0)` } as CSSProperties}
            data-vote={voteOf(seat)}
            data-voice-seat={seat}
            data-testid={`rematch-seat-${seat}`}
          >
            <i>{VOTE_SYMBOLS[voteOf(seat)]}</i>
            <span className="v-line" translate="no">
              {voteOf(seat) === 'free' ? BOT_SEAT_LABEL : seat === localSeatId ? 'You' : displayNames[seat] || seat}
            </span>
            {reactions[seat] ? (
              <b className="rematch-reaction">{reactions[seat]}</b>
            ) : (
              // A player who has voted and is disconnected is on the way to the next table, so "away" would be wrong.
              voteOf(seat) === 'idle' && awaySeats.includes(seat) && <small>away</small>
            )}
          </li>
        ))}
      </ul>
      {props.isOffline ? (
        <p className="v-note" role="status" data-testid="rematch-modal-offline">
          Reconnecting… Your answer still counts.
        </p>
      ) : isLate ? (
        <p className="v-note" role="status" data-testid="rematch-modal-late">
          {slowRematchText(isReady, props)}
        </p>
      ) : allConfirmed && props.hostName ? (
        <IfTableIsLate>
          <p className="v-note" role="status" data-testid="rematch-modal-awaits-host">
            Waiting for {props.hostName}'s connection…
          </p>
        </IfTableIsLate>
      ) : null}
      <div className="rematch-ways">
        {allConfirmed ? (
          <IfTableIsLate>{leaveButton}</IfTableIsLate>
        ) : (
          <>
            {props.onPlayHere ? (
              <Button tone="gold" data-testid="rematch-modal-play-here" onClick={props.onPlayHere}>
                Play here
              </Button>
            ) : hasNextBegun ? null : isLate && isReady && props.onStartWithoutMissing ? (
              <Button tone="gold" busy={isStarting} data-testid="rematch-modal-go-on" onClick={startWithoutMissing}>
                Go on
              </Button>
            ) : (
              <Button
                tone="gold"
                disabled={props.isLeaving}
                // A button with the attribute `disabled` would lose the focus.
                aria-disabled={isReady || undefined}
                data-testid="rematch-modal-confirm"
                onClick={isReady ? undefined : props.onRematchConfirm}
              >
                {isReady ? 'Ready ✓' : 'Play again'}
              </Button>
            )}
            {!props.onPlayHere && leaveButton}
            {isLate && (
              <Button disabled={props.isLeaving} data-testid="rematch-modal-lobby" onClick={props.onLobby}>
                Lobby
              </Button>
            )}
          </>
        )}
      </div>
    </>
  )
}

/** Returns the text that is shown when a player has not voted in time. */
function slowRematchText(
  isReady: boolean,
  { hasNextTable, hasNextBegun, onPlayHere, onStartWithoutMissing }: RematchModalProps,
): string {
  if (onPlayHere) return 'You are playing it on another page or device. Your seat comes along.'
  if (hasNextBegun) return 'Your friends play at a new table without you. Meanwhile you can open one of your own.'
  if (hasNextTable) return 'Your friends have gone on to a new table. “Play again” follows them until they begin.'
  if (!isReady) return 'The time is up, but your answer still counts.'
  return onStartWithoutMissing
    ? 'Somebody has not answered. Go on with those who are ready: a computer player takes the free seat.'
    : 'Somebody has not answered. The host can go on with those who are ready.'
}

/** Renders its children if the next table is not created in time, for example because the host's phone is asleep. */
function IfTableIsLate({ children }: { children: ReactNode }) {
  return useTimePassed(NEXT_TABLE_TIMEOUT_MS) && children
}

interface RematchRingProps {
  progress: number
  count: number
  total: number
}

function RematchRing({ progress, count, total }: RematchRingProps) {
  return (
    <ProgressRing progress={progress}>
      <text className="rematch-count" x="36" y="40">
        {count}
      </text>
      <text className="rematch-total" x="36" y="52">
        OF {total}
      </text>
    </ProgressRing>
  )
}
