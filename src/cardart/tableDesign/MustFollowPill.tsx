/*
 * Shows which suit must be followed, as a symbol and a label; without a `label`, the suit's own
 * name is used.
 */
import type { SuitLetter } from '../suitLetters'
import { PreviewSuit } from './PreviewSuit'
import { previewSuitName } from './previewCards'
import './PreviewToast.css'

export function MustFollowPill({ suit, label = previewSuitName(suit) }: { suit: SuitLetter; label?: string }) {
  return (
    <span className="vp-follow" data-testid="v304-lead-suit-pill">
      Must follow <PreviewSuit suit={suit} /> {label}
    </span>
  )
}
