import { type ReactNode, useEffect, useRef } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Spinner } from '../../shell/controls/Spinner'
import { currentProduct } from '../../shell/product/product'
import { JoiningLeavesMatch } from '../leavingCost/JoiningLeavesMatch'
import { liveTablePath } from '../waitingRoom/tablePaths'
import { canJoin, hasFailed, type PrivateTableFlowState } from './privateTableFlow'
import '../../shell/controls/controls.css'

type FlowPanelProps = {
  flow: Exclude<PrivateTableFlowState, { kind: 'idle' | 'leaves_table' }>
  lastJoinCode: string
  /** True if the player has opened an invitation. The form for other tables is hidden then. */
  isInvitation?: boolean
  onJoin: () => void
  onRetryConnection: () => void
  onDismiss: () => void
}

const Code = ({ children }: { children: string }) => (
  <strong translate="no" data-testid="private-table-status-code">
    {children}
  </strong>
)
const Reason = ({ children }: { children: string }) => (
  <span data-testid="private-table-status-error-reason">{children}</span>
)

function flowTexts({ flow, lastJoinCode, isInvitation }: FlowPanelProps): { title: string; body?: ReactNode } {
  switch (flow.kind) {
    case 'awaiting_connection':
      return {
        title: 'Connecting to game server…',
        body: (
          <span data-testid="private-table-awaiting-connection-body">
            {isInvitation ? (
              'You get your seat as soon as the connection opens.'
            ) : (
              <>
                {flow.intent === 'create' ? 'Holding table code ' : 'Joining table '}
                <Code>{flow.code}</Code> — your tap is queued and will be sent the moment the connection opens.
              </>
            )}
          </span>
        ),
      }
    case 'creating':
      return {
        title: 'Creating private room…',
        body: (
          <>
            Reserving table code <Code>{flow.proposedCode}</Code> on the game server…
          </>
        ),
      }
    case 'created':
      return { title: 'Private room reserved' }
    case 'joining':
      return {
        title: 'Joining private room…',
        body: (
          <>
            Joining table <Code>{flow.code}</Code>…
          </>
        ),
      }
    case 'leaves_match':
      return {
        title: 'Your match is still running',
        body: <JoiningLeavesMatch code={flow.code} ownCode={flow.roomId} />,
      }
    case 'joined':
      return { title: 'Joined private room' }
    case 'connection_unavailable':
      return { title: 'Game server unavailable', body: <Reason>{flow.reason}</Reason> }
    case 'not_invited':
      return { title: 'Your friend is not invited yet', body: <Reason>{flow.reason}</Reason> }
    case 'error':
      if (flow.intent === 'create') return { title: "Couldn't create the room", body: <Reason>{flow.reason}</Reason> }
      return {
        title: "Couldn't join the room",
        body: (
          <>
            Code <strong translate="no">{lastJoinCode}</strong>: <Reason>{flow.reason}</Reason>
          </>
        ),
      }
  }
}

/** Shows the progress of creating or joining a table, with buttons to cancel or retry. */
export function FlowPanel(props: FlowPanelProps) {
  const { flow, isInvitation, onJoin, onRetryConnection, onDismiss } = props
  const { title, body } = flowTexts(props)
  const isWaiting = flow.kind === 'awaiting_connection' || flow.kind === 'creating' || flow.kind === 'joining'
  const panel = useRef<HTMLDivElement>(null)
  // Scrolls to the panel, which may be below the visible part of the page and grows when an error is shown.
  // biome-ignore lint/correctness/useExhaustiveDependencies: the height of the panel depends on `flow.kind`
  useEffect(() => {
    panel.current?.scrollIntoView({ block: 'nearest' })
  }, [flow.kind])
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
          {isWaiting && <Spinner />}
          {title}
        </strong>
        {body && <p data-testid="private-table-unavailable-body">{body}</p>}
      </div>
      {flow.kind !== 'not_invited' && (
        <div className="v-ways">
          {flow.kind === 'connection_unavailable' && (
            <Button size="small" data-testid="private-table-unavailable-retry" onClick={onRetryConnection}>
              Retry connection
            </Button>
          )}
          {flow.kind === 'leaves_match' && (
            <>
              <ButtonLink
                size="small"
                tone="gold"
                to={liveTablePath(flow.roomId)}
                data-testid="private-table-return-to-match"
              >
                Return to your match
              </ButtonLink>
              <Button size="small" data-testid="private-table-leave-match" onClick={onJoin}>
                Leave it and join
              </Button>
            </>
          )}
          {isWaiting && (
            <Button size="small" data-testid="private-table-cancel-inflight" onClick={onDismiss}>
              Cancel
            </Button>
          )}
          {isInvitation && hasFailed(flow) && (
            <>
              {flow.kind === 'error' && (
                <Button
                  size="small"
                  tone="gold"
                  disabled={!canJoin(flow)}
                  data-testid="private-table-invitation-retry"
                  onClick={onJoin}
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
