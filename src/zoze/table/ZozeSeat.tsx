/*
 * Shows one player at the table: a nameplate for everyone, and a portrait and a fan of face-down
 * cards for the others. The local player gets neither, and is labelled as you. The place on the
 * screen is worked out relative to the local seat.
 */
import { AiPortrait } from '../../cardart/portraits/AiPortrait'
import { ZozeCardFace } from '../cards/ZozeCardFace'
import { LOCAL_SEAT } from '../match/zozeRoster'
import type { ZozePlayer } from '../rules/zozeState'
import { zozeSeatPosition } from './zozeSeatPosition'
import './ZozeSeat.css'

/**
 * Limits the fan, not the count on the nameplate. With 13 cards it shows six backs, and it starts
 * to shrink when the player has five left.
 */
const MAX_CARDS_IN_FAN = 6

interface ZozeSeatProps {
  player: ZozePlayer
  isHakem: boolean
  isActive: boolean
}

export function ZozeSeat({ player, isHakem, isActive }: ZozeSeatProps) {
  const { seat, displayName, teamId, hand } = player
  // Every seat but this one is labelled as a bot, whatever isBot and botTier say.
  const isMe = seat === LOCAL_SEAT
  // Removes the false entries, which join would otherwise write into the class name as text.
  const classNames = [isHakem && 'is-hakem', isActive && 'is-active'].filter(Boolean)
  return (
    <div className="zoze-seat" data-position={zozeSeatPosition(seat, LOCAL_SEAT)} data-testid={`zoze-seat-${seat}`}>
      {!isMe && (
        <span className="zoze-seat__face">
          <AiPortrait name={displayName} team={teamId} />
        </span>
      )}
      <div
        className={['zoze-nameplate', ...classNames].join(' ')}
        data-testid={`zoze-nameplate-${seat}`}
        translate="no"
      >
        <span className="zoze-nameplate__label">
          {isMe ? 'You' : 'Bot · Pro'}
          {isHakem && <b> · Hakem</b>}
        </span>
        <span className="zoze-nameplate__name">{displayName}</span>
        <span className="zoze-nameplate__count">{hand.length === 1 ? '1 card' : `${hand.length} cards`}</span>
      </div>
      {!isMe && (
        <div className="zoze-fan" aria-hidden="true">
          {/* The cards of other players are always shown face down. The fan only shows how many there are. */}
          {hand.slice(0, MAX_CARDS_IN_FAN).map((_, i) => (
            <ZozeCardFace key={i} faceDown width={26} height={38} />
          ))}
        </div>
      )}
    </div>
  )
}
