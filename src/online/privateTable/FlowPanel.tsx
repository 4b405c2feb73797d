/*
 * Turns the state of a seat request into a notice: a title, an optional body and the buttons that
 * fit the state. `flowTexts` picks the wording from `flow.kind`, with `connectingTexts` and
 * `requestingTexts` covering the states in which a request is under way. `FlowPanel` renders that
 * wording and derives tone, spinner and buttons from predicates in `privateTableState`. It keeps
 * no state of its own: a button calls a callback or follows a link, and the next `flow` prop
 * changes the panel.
 */
import { type ReactNode, useEffect, useRef } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Spinner } from '../../shell/controls/Spinner'
import { currentProduct } from '../../shell/product/product'
import { JoiningLeavesMatch } from '../leavingCost/JoiningLeavesMatch'
import { liveTablePath } from '../waitingRoom/tablePaths'
import {
  canJoin,
  createsTable,
  hasFailed,
  isBeingSeated,
  isWaiting,
  type PrivateTableFlowState,
  type SeatRequest,
} from './privateTableState'
import '../../shell/controls/controls.css'

type FlowPanelProps = {
  /**
   * The two excluded kinds have no texts, so the caller must not render the panel for them. The
   * switch in `flowTexts` has no default: a new kind of state needs a case there or has to be
   * excluded here.
   */
  flow: Exclude<PrivateTableFlowState, { kind: 'idle' | 'awaiting_view' }>
  /**
   * Serves both "Retry connection" and the "Try again" of a failed invitation, so it has to handle
   * `connection_unavailable` as well as `error`.
   */
  onTryAgain: () => void
  onLeaveOwnTable: () => void
  /**
   * Serves "Cancel", "Another table" and "Back", so it can be called while a request is still
   * under way as well as after a failure.
   */
  onDismiss: () => void
}

/**
 * `translate="no"` keeps a browser's page translation from altering the code, which has to be
 * passed on letter by letter.
 */
const Code = ({ children }: { children: string }) => (
  <strong translate="no" data-testid="private-table-status-code">
    {children}
  </strong>
)
const Reason = ({ children }: { children: string }) => (
  <span data-testid="private-table-status-error-reason">{children}</span>
)

/**
 * Without a `body`, as for `created` and `joined`, the panel leaves out the whole paragraph.
 */
type PanelTexts = { title: string; body?: ReactNode }

/**
 * An invitation gets a sentence without the code or the words about a queued tap, because that
 * player came by a link or an accepted invitation. Otherwise the purpose picks the verb: with code
 * ABCDEF, `create` reads "Holding table code ABCDEF" and `join` reads "Joining table ABCDEF".
 */
const connectingTexts = (request: SeatRequest, isInvitation: boolean): PanelTexts => ({
  title: 'Connecting to game server…',
  body: (
    <span data-testid="private-table-awaiting-connection-body">
      {isInvitation ? (
        'You get your seat as soon as the connection opens.'
      ) : (
        <>
          {createsTable(request) ? 'Holding table code ' : 'Joining table '}
          <Code>{request.code}</Code> — your tap is queued and will be sent the moment the connection opens.
        </>
      )}
    </span>
  ),
})

/**
 * A new table's code is only a proposal until the server accepts it, hence "Reserving". A join
 * names a table that is expected to exist.
 */
const requestingTexts = (request: SeatRequest): PanelTexts =>
  createsTable(request)
    ? {
        title: 'Creating private room…',
        body: (
          <>
            Reserving table code <Code>{request.code}</Code> on the game server…
          </>
        ),
      }
    : {
        title: 'Joining private room…',
        body: (
          <>
            Joining table <Code>{request.code}</Code>…
          </>
        ),
      }

function flowTexts(flow: FlowPanelProps['flow']): PanelTexts {
  switch (flow.kind) {
    case 'awaiting_connection':
    case 'awaiting_account':
      return connectingTexts(flow.request, isBeingSeated(flow))
    case 'checking_own_table':
      // The friend may be invited to the player's present table instead of a new one.
      return flow.request.purpose === 'invite' ? connectingTexts(flow.request, false) : requestingTexts(flow.request)
    // While the seat of a cancelled request is being given back, the player already sees the texts
    // of the new request.
    case 'awaiting_cancellation':
    case 'creating':
    case 'joining':
      return requestingTexts(flow.request)
    case 'created':
      return { title: 'Private room reserved' }
    // These texts suit only a join that would end a running match. `LeaveOwnTable` has the wording
    // for the other cases.
    case 'leaves_table':
      return {
        title: 'Your match is still running',
        body: <JoiningLeavesMatch code={flow.request.code} ownCode={flow.ownTable.roomId} />,
      }
    case 'joined':
      return { title: 'Joined private room' }
    case 'connection_unavailable':
      return { title: 'Game server unavailable', body: <Reason>{flow.reason}</Reason> }
    case 'not_invited':
      return { title: 'Your friend is not invited yet', body: <Reason>{flow.reason}</Reason> }
    // A failed creation leaves out the code, which was only proposed. A failed join names it, so
    // that the player can check it for a typing error.
    case 'error':
      if (createsTable(flow.request)) return { title: "Couldn't create the room", body: <Reason>{flow.reason}</Reason> }
      return {
        title: "Couldn't join the room",
        body: (
          <>
            Code <strong translate="no">{flow.request.code}</strong>: <Reason>{flow.reason}</Reason>
          </>
        ),
      }
  }
}

/** Shows the progress of creating or joining a table, with buttons to cancel or retry. */
export function FlowPanel({ flow, onTryAgain, onLeaveOwnTable, onDismiss }: FlowPanelProps) {
  const { title, body } = flowTexts(flow)
  // While the player joins a table by a link, the page hides the form for other table codes.
  const isInvitation = isBeingSeated(flow)
  // Needed only for scrolling the panel into view.
  const panel = useRef<HTMLDivElement>(null)
  // Scrolls to the panel, which may be below the visible part of the page and grows when an error is shown.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the height of the panel depends on `flow.kind`
  useEffect(() => {
    // `nearest` scrolls as little as possible and not at all if the panel is already visible. A
    // further attempt within the same kind, such as `creating`, does not scroll again.
    panel.current?.scrollIntoView({ block: 'nearest' })
  }, [flow.kind])
  // An invitation that is waiting offers just "Cancel"; once failed, it offers "Another table",
  // plus "Try again" after an `error` unless the table is over. That button stays disabled until
  // `untilMs` becomes null, since `canJoin` does not look at the clock. Other requests keep "Use
  // Quick Play" and "Back" in each state except `not_invited`, which has no buttons at all.
  return (
    <div
      ref={panel}
      className="v-notice private-table-status"
      role="status"
      aria-live="polite"
      data-tone={hasFailed(flow) ? 'danger' : undefined}
      data-testid="private-table-unavailable-panel"
    >
      <div>
        <strong data-testid="private-table-unavailable-title">
          {isWaiting(flow) && <Spinner />}
          {title}
        </strong>
        {body && <p data-testid="private-table-unavailable-body">{body}</p>}
      </div>
      {flow.kind !== 'not_invited' && (
        <div className="v-ways">
          {flow.kind === 'connection_unavailable' && (
            <Button size="small" data-testid="private-table-unavailable-retry" onClick={onTryAgain}>
              Retry connection
            </Button>
          )}
          {flow.kind === 'leaves_table' && (
            <>
              <ButtonLink
                size="small"
                tone="gold"
                to={liveTablePath(flow.ownTable.roomId)}
                data-testid="private-table-return-to-match"
              >
                Return to your match
              </ButtonLink>
              <Button size="small" data-testid="private-table-leave-match" onClick={onLeaveOwnTable}>
                Leave it and join
              </Button>
            </>
          )}
          {isWaiting(flow) && (
            <Button size="small" data-testid="private-table-cancel-inflight" onClick={onDismiss}>
              Cancel
            </Button>
          )}
          {isInvitation && hasFailed(flow) && (
            <>
              {flow.kind === 'error' && !flow.isTableOver && (
                <Button
                  size="small"
                  tone="gold"
                  disabled={!canJoin(flow)}
                  data-testid="private-table-invitation-retry"
                  onClick={onTryAgain}
                >
                  Try again
                </Button>
              )}
              <Button size="small" data-testid="private-table-other-tables" onClick={onDismiss}>
                Another table
              </Button>
            </>
          )}
          {!isInvitation && (
            <>
              <ButtonLink
                size="small"
                to={currentProduct().routes.lobby}
                data-testid="private-table-unavailable-quick-play"
              >
                Use Quick Play
              </ButtonLink>
              <Button size="small" data-testid="private-table-unavailable-dismiss" onClick={onDismiss}>
                Back
              </Button>
            </>
          )}
        </div>
      )}
    </div>
  )
}
