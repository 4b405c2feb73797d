/*
 * Draws one seat as a list item from props alone; it keeps no state and leaves claiming and
 * inviting to the callbacks. The lower part has three forms: the person if `player` is set, the
 * buttons to sit or invite if the seat is free and selectable, and otherwise a waiting text.
 * `isSelectable` thus decides whether the buttons exist, while `canClaim` merely enables the one
 * to sit down.
 */
import { firstLetter } from '../../accounts/profile/firstLetter'
import { AiPortrait } from '../../cardart/portraits/AiPortrait'
import { type SeatId, TEAM_OF_SEAT } from '../../engine/rules/seats'
import type { RoomPlayer } from '../../engine/wire/roomSnapshots'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Portrait } from '../../shell/controls/Portrait'
import type { SeatInviteStatus } from './useRoomInvites'
import './PrivateRoomSeat.css'

type PrivateRoomSeatProps = {
  seat: SeatId
  /**
   * Undefined means the seat is free.
   */
  player: RoomPlayer | undefined
  isMe: boolean
  isHost: boolean
  /** True if the seat is free and this player can move to it. */
  isSelectable: boolean
  /**
   * The photo of the player at this device. It is used at the seat with `isMe`; the other seats
   * pass null and show a letter, or a drawn portrait for a bot.
   */
  photoUrl: string | null
  /**
   * Changes just the label of the button. The lock against a second click comes from `canClaim`.
   */
  isClaiming: boolean
  canClaim: boolean
  onClaim: () => void
  /** Invites a friend to this seat. Set for the host only. */
  onInvite?: () => void
  /**
   * Reaches the screen only together with `onInvite`, so it has no effect for a guest.
   */
  inviteStatus: SeatInviteStatus | null
}

/** A seat in the waiting room. */
export function PrivateRoomSeat(props: PrivateRoomSeatProps) {
  const { seat, player, isMe, isHost, isSelectable, photoUrl, isClaiming, canClaim, onClaim, onInvite } = props
  // Prefix of the test ids in this seat, so seat P2 gives `private-room-seat-P2-name`.
  const id = `private-room-seat-${seat}`
  const team = TEAM_OF_SEAT[seat]
  // Conditions that fail leave `false` in the list, and the filter removes it before the join. A
  // free seat the player can move to gives "v-card room-seat empty selectable".
  const classes = [isMe && 'me', !player && 'empty', isSelectable && 'selectable'].filter(Boolean)
  return (
    <li
      className={['v-card room-seat', ...classes].join(' ')}
      data-testid={id}
      data-team={team}
      data-pid={seat}
      data-selectable={isSelectable}
      data-ready={player?.ready}
    >
      <div className="v-note room-seat-place">
        <b>{seat}</b>
        {isMe && <span>You</span>}
        <Chip data-testid={`${id}-team-tag`}>Team {team}</Chip>
        {!player && (
          <Chip data-testid={isSelectable ? `${id}-available-tag` : `${id}-empty-tag`}>
            {isSelectable ? 'Available' : 'Empty'}
          </Chip>
        )}
      </div>
      {player ? (
        <div className="room-seat-person">
          <Portrait
            photo={isMe ? photoUrl : null}
            letter={
              player.isBot ? <AiPortrait name={player.displayName} team={team} /> : firstLetter(player.displayName)
            }
            photoTestId={`${id}-avatar-photo`}
            aria-hidden="true"
          />
          <div>
            <strong title={player.displayName} data-testid={`${id}-name`} translate="no">
              {player.displayName || seat}
            </strong>
            <div className="room-seat-tags">
              {isHost && (
                <Chip tone="gold" data-testid={`${id}-host-tag`}>
                  Host
                </Chip>
              )}
              {player.isBot && <Chip data-testid={`${id}-bot-tag`}>Bot</Chip>}
              {player.ready && (
                <Chip tone="good" data-testid={`${id}-ready-tag`}>
                  Ready
                </Chip>
              )}
              {!player.connected && (
                <Chip tone="danger" data-testid={`${id}-away-tag`}>
                  Away
                </Chip>
              )}
            </div>
          </div>
        </div>
      ) : isSelectable ? (
        <div className="room-seat-ways">
          <Button
            size="small"
            aria-label={`Sit at seat ${seat}, Team ${team}`}
            disabled={!canClaim}
            data-testid={`${id}-sit-here`}
            onClick={onClaim}
          >
            {isClaiming ? 'Claiming…' : 'Sit here'}
          </Button>
          {onInvite && (
            <Button
              size="small"
              aria-label={`Invite a friend to seat ${seat}, Team ${team}`}
              data-testid={`${id}-invite`}
              onClick={onInvite}
            >
              📤 Invite
            </Button>
          )}
          {onInvite && <InviteStatus status={props.inviteStatus} testId={`${id}-invite-status`} />}
        </div>
      ) : (
        <p className="v-note" data-testid={`${id}-empty`}>
          Waiting for player…
        </p>
      )}
    </li>
  )
}

/**
 * Stays in the page even with no message, because screen readers announce a change inside a live
 * region more reliably than a region that appears together with its text. A null status leaves the
 * span empty and without `data-tone`.
 */
function InviteStatus({ status, testId }: { status: SeatInviteStatus | null; testId: string }) {
  return (
    <span
      className="room-seat-invite-status"
      role="status"
      aria-live="polite"
      data-testid={testId}
      data-tone={status?.tone}
    >
      {status?.message}
    </span>
  )
}
