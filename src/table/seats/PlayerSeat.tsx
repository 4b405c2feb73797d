/*
 * Draws one seat by placing the cards, the avatar, the name plate and the role label in one
 * container, all fed from the same `TableSeat`. Two values are derived from the seat: `roleOf`
 * gives the relation to the local player and drives the data attributes, and `roleText` gives the
 * label that is shown, which differs from the role for bots. `NamePlate` has no memo of its own,
 * so it renders whenever `PlayerSeat` does. The comparison at the end of `PlayerSeat` decides
 * whether new props reach any of these parts.
 */
import { memo } from 'react'
import { botTierLabel } from '../../engine/rules/botNames'
import type { SeatId } from '../../engine/rules/seats'
import type { TableSeat } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { sameContent } from '../stage/memoByContent'
import type { HeadToHeadState } from './headToHead'
import { RivalryChip } from './RivalryChip'
import { SeatAvatar } from './SeatAvatar'
import { SeatCards } from './SeatCards'
import './PlayerSeat.css'

interface PlayerSeatProps {
  seat: TableSeat
  /**
   * Reaches the name plate, which shows it only at the seats of other human players.
   */
  rivalry?: HeadToHeadState
  /** Called when a seat is tapped. Without it, seats are not clickable. */
  onTapSeat?: (seat: SeatId) => void
  /**
   * Passed on to the avatar, where it affects both the voice ring and the presence dot.
   */
  voiceActive?: boolean
  /** True if the local player has muted this seat. */
  voiceLocalMuted?: boolean
}

type SeatRole = 'you' | 'partner' | 'opponent'

/**
 * The record is keyed by `SeatRole`, so a new role does not compile until it has a text here.
 */
const ROLE_TEXTS: Readonly<Record<SeatRole, string>> = { you: 'You', partner: 'Partner', opponent: 'Opponent' }

/**
 * The seat at the top faces the local player and is the partner; each other position counts as an
 * opponent. The local player has to be tested first, because the position is not looked at for
 * that seat.
 */
function roleOf({ isLocalPlayer, position }: TableSeat): SeatRole {
  if (isLocalPlayer) return 'you'
  return position === 'top' ? 'partner' : 'opponent'
}

/**
 * The local player's seat reads "You" even if it is marked as a bot. Another bot's seat reads the
 * label of its tier, or "AI" if it has no tier.
 */
function roleText(seat: TableSeat): string {
  if (seat.isLocalPlayer || !seat.isBot) return ROLE_TEXTS[roleOf(seat)]
  return seat.botTier ? botTierLabel(seat.botTier) : 'AI'
}

/** A player's seat at the table. */
export const PlayerSeat = memo(
  function PlayerSeat({ seat, rivalry, onTapSeat, voiceActive = false, voiceLocalMuted = false }: PlayerSeatProps) {
    const { id, name, isLocalPlayer, isBot, isActive } = seat
    const cx = useCx()
    // If the label equals the name, as for a bot named after its tier, the label gets the class
    // `v-unseen`, so that the same words do not stand there twice.
    return (
      <div
        className={cx('pt-seat')}
        data-testid={`player-seat-${id}`}
        translate="no"
        data-pos={seat.position}
        data-team={seat.team}
        data-active={isActive ? '1' : '0'}
      >
        {!isLocalPlayer && <SeatCards count={seat.cardCount} />}
        <SeatAvatar seat={seat} onTapSeat={onTapSeat} voiceActive={voiceActive} voiceLocalMuted={voiceLocalMuted} />
        <NamePlate seat={seat} rivalry={rivalry} />
        {isActive && isBot && (
          <span
            className={cx('pt-seat__thinking')}
            data-testid={`seat-${id}-thinking`}
            role="img"
            aria-label={`${name || 'Bot'} is thinking`}
          >
            <i />
            <i />
            <i />
          </span>
        )}
        {/* Bots show their strength instead of their role, which others see from the position and the colour. */}
        {isBot && <span className="v-unseen">{ROLE_TEXTS[roleOf(seat)]}</span>}
        <span
          className={cx('pt-seat__role', roleText(seat) === name && 'v-unseen')}
          data-testid={`seat-${id}-meta`}
          data-team={seat.team}
          data-role={roleOf(seat)}
          data-is-bot={isBot ? 'true' : 'false'}
        >
          {roleText(seat)}
        </span>
      </div>
    )
  },
  // The seat of a disconnected player renders every time, because its countdown changes without a change of the props.
  (before, after) => !after.seat.droppedAtMs && sameContent(before, after),
)

function NamePlate({ seat, rivalry }: Pick<PlayerSeatProps, 'seat' | 'rivalry'>) {
  // A missing level becomes 0, which is below the minimum for the level chip.
  const { id, name, isActive, isLocalPlayer, isBot, botTookOver, playerLevel = 0 } = seat
  const cx = useCx()
  // With the name "Asha", the plate of a seat that a bot has taken over reads "Bot · Asha", so the
  // absent player can still be recognised.
  const shownName = botTookOver ? `Bot · ${name}` : name
  const showsLevel = isLocalPlayer && !isBot && playerLevel >= 1
  return (
    <div
      className={cx('pt-seat__plate pt-plate', isActive && 'v-awaits')}
      data-bot-takeover={botTookOver ? 'true' : undefined}
    >
      {botTookOver && (
        <span
          className={cx('pt-seat__swap')}
          data-testid={`seat-${id}-bot-swap`}
          role="img"
          aria-label="Replaced by bot"
          title={`${name} disconnected; bot is playing.`}
        >
          ↺{' '}
        </span>
      )}
      <span className={cx('pt-seat__name v-line')} title={shownName}>
        {shownName}
      </span>
      {showsLevel && (
        <span
          className={cx('pt-seat__level')}
          data-testid={`seat-${id}-level-chip`}
          role="img"
          aria-label={`Profile level ${playerLevel}`}
          title={`Profile level ${playerLevel}`}
        >
          Lv. {playerLevel}
        </span>
      )}
      {rivalry && !isLocalPlayer && !isBot && <RivalryChip state={rivalry} opponentLabel={name} seatId={id} />}
    </div>
  )
}
