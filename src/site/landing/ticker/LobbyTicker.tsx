/*
 * Draws a marquee from the items that `buildTickerItems` returns for the current value of the
 * clock hook. The items are rendered twice in a row, and the second copy is hidden from screen
 * readers. No list is kept in state.
 */
import { useMinuteClock } from '../../../shell/hooks/useMinuteClock'
import { buildTickerItems } from './tickerItems'
import './LobbyTicker.css'

/** Moving line below the header with current and upcoming events. */
export function LobbyTicker() {
  // The builder takes its time as ISO text, so the clock value is converted first.
  const items = buildTickerItems(new Date(useMinuteClock()).toISOString())
  // Each item appears twice, so its React key needs the index: with 3 items, the first one gets
  // the indexes 0 and 3.
  return (
    <div className="lobby-ticker" data-testid="live-lobby-ticker">
      <div className="lobby-ticker-open" data-testid="lobby-ticker-open">
        <i aria-hidden="true" />
        <span>A seat is free</span> <b>now</b>
      </div>
      <div
        className="lobby-ticker-marquee"
        data-testid="lobby-ticker-marquee"
        role="status"
        aria-live="off"
        aria-label="Live tournaments and upcoming events"
      >
        <div className="lobby-ticker-track">
          {[...items, ...items].map(({ key, highlight, text }, index) => (
            <span
              key={`${key}-${index}`}
              className="lobby-ticker-item"
              aria-hidden={index >= items.length || undefined}
            >
              <i aria-hidden="true" />
              <b>{highlight}</b> · {text}
            </span>
          ))}
        </div>
      </div>
    </div>
  )
}
