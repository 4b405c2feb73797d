import type { TablePosition } from '../../engine/view/tableView'
import { SEAT_ROTATION_DEG } from './TrickWinCelebration'
import './openings.css'

/** How long the dealer's name is shown at the start of a hand. */
export const HAND_OPENING_MS = 1400

interface HandOpeningCeremonyProps {
  active: boolean
  dealerName: string
  dealerSeatPosition: TablePosition | null
}

function dealerText(name: string, position: TablePosition | null) {
  // The screen always shows the local player's seat at the bottom.
  if (position === 'bottom') return 'You deal'
  return name ? `${name} deals` : 'Dealing'
}

/** Announces a new hand and its dealer, with an arrow to the dealer's seat. */
export function HandOpeningCeremony({ active, dealerName, dealerSeatPosition }: HandOpeningCeremonyProps) {
  if (!active) return null
  return (
    <div className="pt-hand-opening-ceremony pt-veiled" data-testid="hand-opening-ceremony" aria-hidden="true">
      <div className="pt-hand-opening-ceremony__plate pt-sign v-sheen">
        <b>NEW HAND</b>
        <span>
          {dealerText(dealerName, dealerSeatPosition)}
          {dealerSeatPosition && (
            <svg viewBox="0 0 16 16" style={{ rotate: `${SEAT_ROTATION_DEG[dealerSeatPosition]}deg` }}>
              <path d="M8 1.500 14 13.500 8 10.500 2 13.500z" />
            </svg>
          )}
        </span>
      </div>
    </div>
  )
}
