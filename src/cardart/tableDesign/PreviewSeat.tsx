/*
 * Draws one player's place at the table: closed cards, avatar, markers, name and team. The active
 * flag governs the countdown, since the ring fraction and the seconds are used only while it is
 * set. The local player at the bottom gets no closed cards here.
 */
import { TableCard } from '../TableCard'
import { PreviewAvatar } from './PreviewAvatar'
import { PreviewMarker, PreviewTeamTag } from './PreviewMarker'
import type { PreviewPlayer } from './previewPlayers'
import './PreviewSeat.css'

/**
 * Upper limit on the backs drawn, which keeps a large hand compact.
 */
const MAX_CARD_BACKS = 6

interface PreviewSeatProps extends PreviewPlayer {
  active?: boolean
  timerFraction?: number
  seconds?: number
  leader?: boolean
  cardCount?: number
}

/**
 * Seconds are tied to active and not to their own value, so an active player with 0 seconds left
 * still sees the 0.
 */
export function PreviewSeat({
  position,
  name,
  initial,
  team,
  active = false,
  timerFraction = 1,
  seconds = 0,
  dealer = false,
  leader = false,
  cardCount = 8,
  partnerTag = false,
}: PreviewSeatProps) {
  return (
    <div
      className="vp-seat"
      data-testid={`v304-seat-${position}`}
      data-pos={position}
      data-team={team}
      data-active={active ? '1' : '0'}
    >
      {position !== 'bottom' && <ClosedCards count={cardCount} />}
      <div className="vp-seat__card vp-plate">
        <div className="vp-seat__face">
          <PreviewAvatar initial={initial} timerFraction={active ? timerFraction : undefined} />
          <span className="vp-seat__pip" />
          {dealer && <PreviewMarker kind="dealer" />}
          {leader && <PreviewMarker kind="leader" />}
          {active && <b className="vp-seat__seconds">{seconds}</b>}
        </div>
        <div className="vp-seat__name">
          <strong>{name}</strong>
          <span>
            <PreviewTeamTag team={team} />
            {partnerTag && <span className="vp-tag">Partner</span>}
          </span>
        </div>
      </div>
    </div>
  )
}

/**
 * A count of 8 draws six backs, but data-count still says 8. A count of 0 leaves an empty
 * container.
 */
function ClosedCards({ count }: { count: number }) {
  return (
    <div className="vp-hidden-hand" data-count={count}>
      {Array.from({ length: Math.min(count, MAX_CARD_BACKS) }, (_, i) => (
        <span key={i} data-card-state="closed">
          <TableCard back width={56} />
        </span>
      ))}
    </div>
  )
}
