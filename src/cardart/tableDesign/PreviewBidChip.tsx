/*
 * Renders one bid value as a toggle button. It keeps no state: the parent decides what is
 * selected, and `hot` only sets a data attribute for styling.
 */
import './PreviewBidChip.css'

interface PreviewBidChipProps {
  value: number
  selected?: boolean
  disabled?: boolean
  hot?: boolean
  onClick?: () => void
}

export function PreviewBidChip({
  value,
  selected = false,
  disabled = false,
  hot = false,
  onClick,
}: PreviewBidChipProps) {
  return (
    <button
      type="button"
      className="vp-chip"
      data-testid={`v304-bid-chip-${value}`}
      data-selected={selected}
      data-hot={hot}
      aria-pressed={selected}
      disabled={disabled}
      onClick={onClick}
    >
      {value}
    </button>
  )
}
