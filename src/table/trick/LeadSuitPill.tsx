/*
 * Shows the suit that was led as a small label, and nothing while `suit` is null.
 */
import type { Suit } from '../../engine/rules/cards'
import { useCx } from '../profile/useCx'
import { SuitGlyph } from './SuitGlyph'

export function LeadSuitPill({ suit }: { suit: Suit | null }) {
  const cx = useCx()
  if (!suit) return null
  return (
    <div className={cx('pt-note pt-plate pt-lead-pill')} data-testid="lead-suit-pill">
      Lead <SuitGlyph suit={suit} />
    </div>
  )
}
