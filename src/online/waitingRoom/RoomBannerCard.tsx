/*
 * Turns the state in `room.banner` into one panel with a text and the ways on from there.
 * `RoomBannerCard` switches over `banner.kind`, and the cases fill the shared `Banner` frame;
 * nothing here holds state. Before joining, `room.join` supplies the form and tells through
 * `otherTable` whether the player has a seat elsewhere, which changes the warning and the links.
 * Buttons call back into `room` or `join`, while links lead to another page.
 */
import type { ReactNode } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { Panel } from '../../shell/controls/Panel'
import { currentProduct } from '../../shell/product/product'
import { JoiningLeavesMatch } from '../leavingCost/JoiningLeavesMatch'
import { MOVED_TEXT } from '../room/errorTexts'
import type { ReservedTable } from '../room/useReservedSeat'
import { JoinForm } from './JoinForm'
import { liveTablePath, waitingRoomPath } from './tablePaths'
import type { WaitingRoom } from './useWaitingRoom'
import './RoomBannerCard.css'

type BannerProps = {
  title: string
  /**
   * Replaces the usual test id of the heading, as the 'entering' panel does.
   */
  titleTestId?: string
  children: ReactNode
  /**
   * Without it the row of buttons is left out, as in the panels whose form brings its own.
   */
  actions?: ReactNode
}

/**
 * The panel is a polite live region, so a screen reader reads a new state without interrupting.
 */
function Banner({ title, titleTestId = 'private-room-banner-title', children, actions }: BannerProps) {
  return (
    <Panel className="room-banner" role="status" aria-live="polite" data-testid="private-room-banner">
      <h2 className="v-heading" data-testid={titleTestId}>
        {title}
      </h2>
      {children}
      {actions && <div className="v-ways">{actions}</div>}
    </Panel>
  )
}

/** A link to the page for private tables. The link is gold if the banner has no other button. */
const BackToPrivatePlay = ({ isOnlyAction }: { isOnlyAction?: boolean }) => (
  <ButtonLink
    tone={isOnlyAction ? 'gold' : 'quiet'}
    to={currentProduct().routes.privateTable}
    data-testid="private-room-banner-rejoin"
  >
    Back to Private Play
  </ButtonLink>
)

/** The buttons for a player who cannot join this table. If they have a seat at another one, the first button leads there. */
function WaysOut({ otherTable }: { otherTable: ReservedTable }) {
  // After this test TypeScript knows that `otherTable` has a `roomId`. In the remaining kinds
  // there is no table to link to, and the link back becomes the gold button.
  if (otherTable.kind !== 'waiting' && otherTable.kind !== 'playing') return <BackToPrivatePlay isOnlyAction />
  // Both path functions take the room id, so the kind picks the function and the call follows:
  // 'waiting' leads to the waiting room, 'playing' to the live table.
  const { kind, roomId } = otherTable
  return (
    <>
      <ButtonLink
        tone="gold"
        to={(kind === 'waiting' ? waitingRoomPath : liveTablePath)(roomId)}
        data-testid="private-room-return-to-table"
      >
        Return to your table
      </ButtonLink>
      <BackToPrivatePlay />
    </>
  )
}

/** A panel in the waiting room that replaces the action buttons, for example before the player has joined. */
export function RoomBannerCard({ room }: { room: WaitingRoom }) {
  const { banner, join } = room
  const code = <strong translate="no">{room.code}</strong>
  // Shared by the 'entering' and 'connecting' panels, the two that let the player leave the room.
  const leaveButton = (
    <Button disabled={room.isLeaving} data-testid="private-room-banner-leave" onClick={room.leave}>
      Leave room
    </Button>
  )

  switch (banner.kind) {
    case 'none':
      return null

    // The order of the tests matters: a running match outranks a seat in another waiting room, and
    // both outrank `hasMoved`, because they know the table and can link to it.
    case 'join': {
      const { otherTable } = join
      // This panel has no name field; its button joins directly, and `JoiningLeavesMatch` gets
      // both codes for its text. The room id of the other table serves as its code.
      if (otherTable.kind === 'playing')
        return (
          <Banner
            title="Your match is still running"
            actions={
              <>
                <ButtonLink
                  tone="gold"
                  to={liveTablePath(otherTable.roomId)}
                  data-testid="private-room-return-to-match"
                >
                  Return to your match
                </ButtonLink>
                <Button disabled={!join.isReady} data-testid="private-room-fresh-join-action" onClick={join.join}>
                  Leave it and join
                </Button>
              </>
            }
          >
            <p>
              <JoiningLeavesMatch code={room.code} ownCode={otherTable.roomId} />
            </p>
          </Banner>
        )
      // Joining gives up the other seat, so the text says so before the form, and the second
      // button leads back to that table.
      if (otherTable.kind === 'waiting')
        return (
          <Banner title="You sit elsewhere">
            <p>
              Your seat is at table <strong translate="no">{otherTable.roomId}</strong> now. If you join table {code},
              you leave that one.
            </p>
            <JoinForm
              join={join}
              alternative={
                <ButtonLink to={waitingRoomPath(otherTable.roomId)} data-testid="private-room-return-to-table">
                  Return to your table
                </ButtonLink>
              }
            />
          </Banner>
        )
      // Reached when `otherTable` names no table, so the text cannot give its code and the second
      // button goes to the page for private tables.
      if (banner.hasMoved)
        return (
          <Banner title="You sit elsewhere">
            <p data-testid="private-room-banner-body">
              {MOVED_TEXT} If you join table {code} here, you leave that one.
            </p>
            <JoinForm join={join} alternative={<BackToPrivatePlay />} />
          </Banner>
        )
      return (
        <Banner title="Join this private room">
          <p>
            Tap <strong>Join Room</strong> to take a seat at table {code}. We'll save your seat on this device so you
            can resume after a reload or a connection drop.
          </p>
          <JoinForm join={join} alternative={<BackToPrivatePlay />} />
        </Banner>
      )
    }

    case 'joining':
      return (
        <Banner title="Joining table…">
          <p>Reserving your seat at {code}.</p>
        </Banner>
      )

    // A failure worth repeating offers the retry. Otherwise the player is led away, first to their
    // own table if there is one.
    case 'join-failed':
      return (
        <Banner
          title="Couldn't join the room"
          actions={
            banner.canRetry ? (
              <>
                <Button tone="gold" data-testid="private-room-fresh-join-retry" onClick={join.tryAgain}>
                  Try again
                </Button>
                <BackToPrivatePlay />
              </>
            ) : (
              <WaysOut otherTable={join.otherTable} />
            )
          }
        >
          <p data-testid="private-room-fresh-join-error">{banner.reason}</p>
        </Banner>
      )

    // `banner.action` picks the remedy: 'join' asks for a seat anew, 'none' leaves just the link
    // back, now gold, and any other value calls `bindAgain`.
    case 'reconnect-failed':
      return (
        <Banner
          title="Reconnect failed"
          actions={
            <>
              {banner.action !== 'none' && (
                <Button
                  tone="gold"
                  data-testid="private-room-banner-retry"
                  onClick={banner.action === 'join' ? join.join : room.bindAgain}
                >
                  {banner.action === 'join' ? 'Join Room' : 'Try again'}
                </Button>
              )}
              <BackToPrivatePlay isOnlyAction={banner.action === 'none'} />
            </>
          }
        >
          <p data-testid="private-room-banner-body">{banner.reason}</p>
        </Banner>
      )

    case 'seat-taken':
      return (
        <Banner title="Your seat is taken" actions={<BackToPrivatePlay isOnlyAction />}>
          <p data-testid="private-room-banner-body">{banner.reason}</p>
        </Banner>
      )

    // `WaysOut` serves here as it does after a final join failure, since the player may have a
    // seat at another table.
    case 'closed':
      return (
        <Banner title="Table closed" actions={<WaysOut otherTable={join.otherTable} />}>
          <p>{banner.reason}</p>
        </Banner>
      )

    case 'entering':
      return (
        <Banner
          title="Entering live table…"
          titleTestId="private-room-match-starting-title"
          actions={
            <>
              <ButtonLink tone="gold" to={liveTablePath(room.roomId)} data-testid="private-room-banner-enter-table">
                Enter Live Table
              </ButtonLink>
              {leaveButton}
            </>
          }
        >
          <p data-testid="private-room-match-starting-body">
            Your seats are locked in. Tap <strong>Enter Live Table</strong> to begin the match.
          </p>
        </Banner>
      )

    // Has no retry button; leaving is the one way out that the panel offers.
    case 'connecting':
      return (
        <Banner title="Connecting to game server…" actions={leaveButton}>
          <p>
            Hooking your seat back into table {code}. If this takes more than a moment, please leave the room and try
            again.
          </p>
        </Banner>
      )
  }
}
