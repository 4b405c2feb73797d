/*
 * Filters the presence views down to the seats in transit and renders one button row for each, or
 * nothing if there are none. `rowText` words the row from the status and from whether the seat is
 * the local player's. A row can be clicked only if the seat is local and a handler is given, and
 * the highlight follows the same condition.
 */
import type { SeatId } from '../../engine/rules/seats'
import { memoByContent } from '../stage/memoByContent'
import { SeatStatePip } from './SeatStatePip'
import { formatSeatSeconds, type SeatPresenceView, seatPresenceLabel, TRANSIT_PRESENCE } from './seatPresence'
import './SeatTakeoverBanner.css'

interface SeatTakeoverBannerProps {
  views: readonly SeatPresenceView[]
  displayNames: Readonly<Partial<Record<SeatId, string>>>
  /**
   * Without this function, no row counts as local, so every row is disabled.
   */
  isLocalSeatInTransit?: (seat: SeatId) => boolean
  /**
   * Called when the local player takes the seat back from the bot. Without this handler, the banner is not clickable.
   */
  onLocalReclaim?: () => void
}

/**
 * `name` is used only for other players' seats and `canReclaim` only for the local seat held by a
 * bot. Any status other than `reconnecting` is worded as a bot playing, which holds because the
 * caller passes only the two states of `TRANSIT_PRESENCE`.
 */
function rowText(status: SeatPresenceView['status'], name: string, isLocal: boolean, canReclaim: boolean): string {
  if (status === 'reconnecting') return isLocal ? 'Reconnecting your seat…' : `${name} reconnecting…`
  if (!isLocal) return `AI playing ${name}`
  return canReclaim ? 'AI is playing your seat — tap to resume' : 'AI is playing your seat'
}

/** Lists the players who are disconnected. */
export const SeatTakeoverBanner = memoByContent(function SeatTakeoverBanner(props: SeatTakeoverBannerProps) {
  const { views, displayNames, isLocalSeatInTransit, onLocalReclaim } = props
  const disconnectedSeats = views.filter((view) => TRANSIT_PRESENCE.has(view.status))
  if (disconnectedSeats.length === 0) return null
  return (
    <div className="stbanner" data-testid="seat-takeover-banner" data-count={disconnectedSeats.length}>
      {disconnectedSeats.map((view) => {
        const { playerId, status, secondsRemaining } = view
        const isLocal = isLocalSeatInTransit?.(playerId) ?? false
        // An empty display name also falls back to the seat id, as in "P4 reconnecting…".
        const text = rowText(status, displayNames[playerId] || playerId, isLocal, !!onLocalReclaim)
        // Zero seconds become the text "0s", which is not empty, so an expired countdown still
        // appears in the row and in its label.
        const time = secondsRemaining === undefined ? null : formatSeatSeconds(secondsRemaining)
        return (
          <button
            key={playerId}
            type="button"
            className={`stbanner__row pt-plate${isLocal && onLocalReclaim ? ' v-awaits' : ''}`}
            data-testid={`stbanner-row-${playerId}`}
            data-status={status}
            data-local={isLocal ? 'true' : undefined}
            aria-label={[seatPresenceLabel(status), text, time].filter(Boolean).join(' · ')}
            disabled={!isLocal || !onLocalReclaim}
            onClick={onLocalReclaim}
          >
            <SeatStatePip view={view} />
            <span className="stbanner__text">{text}</span>
            {time && (
              <span className="stbanner__time" data-testid={`stbanner-remaining-${playerId}`} translate="no">
                {time}
              </span>
            )}
          </button>
        )
      })}
    </div>
  )
})
