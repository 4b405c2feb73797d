/*
 * Shows the bidding panel: whose turn it is, the highest bid, the clock, and a row of chips
 * between the pass and confirm buttons. It keeps no state and runs no timer. A click on a chip
 * reports its value through `onSelect`, and the parent must pass it back as `selectedValue` before
 * the chip and the confirm label change.
 */
import { formatPreviewSeconds } from './formatPreviewSeconds'
import { PreviewBidChip } from './PreviewBidChip'
import './PreviewBidPanel.css'

/**
 * The limit is inclusive: the clock is already urgent at exactly 10 seconds.
 */
const URGENT_SECONDS = 10

export interface PreviewBidPanelProps {
  activeSeat: string
  headline?: string
  highestBid: number
  highestBidder: string
  secondsLeft: number
  /**
   * The values also serve as React keys, so they must not repeat.
   */
  values: readonly number[]
  selectedValue?: number
  disabledValues?: readonly number[]
  highlightedValue?: number
  trumpGlyph?: string
  passDisabled?: boolean
  confirmDisabled?: boolean
  onPass?: () => void
  /**
   * Receives no bid value; the parent uses the selection it already holds.
   */
  onConfirm?: () => void
  onSelect?: (value: number) => void
}

/**
 * Confirming is disabled by default until a value is selected. The default reads `selectedValue`,
 * which therefore has to come earlier in the parameter list. An explicit `confirmDisabled`
 * overrides this rule in both directions. With 180 and "♠" the button reads "Confirm bid 180 ♠";
 * without a selection it shows a dash.
 */
export function PreviewBidPanel({
  activeSeat,
  headline = 'Your turn',
  highestBid,
  highestBidder,
  secondsLeft,
  values,
  selectedValue,
  disabledValues = [],
  highlightedValue,
  trumpGlyph,
  passDisabled = false,
  confirmDisabled = selectedValue === undefined,
  onPass,
  onConfirm,
  onSelect,
}: PreviewBidPanelProps) {
  return (
    <section className="vp-bid vp-plate" data-testid="v304-bid-panel">
      <span className="vp-caption">PLACE YOUR BID</span>
      <header>
        <p className="vp-bid__turn">
          {headline} — <b>{activeSeat}</b>
        </p>
        <p>
          Highest <b>{highestBid}</b> by {highestBidder}
        </p>
        <p className="vp-bid__clock" data-urgent={secondsLeft <= URGENT_SECONDS}>
          {formatPreviewSeconds(secondsLeft)}
        </p>
      </header>
      <div className="vp-bid__row">
        <button
          type="button"
          className="vp-button"
          data-testid="v304-btn-pass"
          disabled={passDisabled}
          onClick={onPass}
        >
          Pass
        </button>
        <div className="vp-bid__chips">
          {values.map((value) => (
            <PreviewBidChip
              key={value}
              value={value}
              selected={value === selectedValue}
              disabled={disabledValues.includes(value)}
              hot={value === highlightedValue}
              onClick={() => onSelect?.(value)}
            />
          ))}
        </div>
        <button
          type="button"
          className="vp-button vp-button--leaf"
          data-testid="v304-btn-confirm"
          disabled={confirmDisabled}
          onClick={onConfirm}
        >
          {`Confirm bid ${selectedValue ?? '—'}${trumpGlyph ? ` ${trumpGlyph}` : ''}`}
        </button>
      </div>
    </section>
  )
}
