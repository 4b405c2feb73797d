/*
 * Draws the tricks a seat has won as a small fan of card backs, hidden from screen readers. It
 * shows nothing before the first trick.
 */
import type { CSSProperties } from 'react'
import { EquippedCardBack } from '../../cardart/EquippedCardBack'
import type { TablePosition } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { memoByContent } from '../stage/memoByContent'
import './CapturedPile.css'

const MAX_CARD_BACKS = 4

interface CapturedPileProps {
  position: TablePosition
  /** The number of tricks that the seat has won in this hand. */
  count: number
}

export const CapturedPile = memoByContent(function CapturedPile({ position, count }: CapturedPileProps) {
  const cx = useCx()
  const { feltLetter } = useRuleProfile()
  if (count === 0) return null
  // Seven tricks still give four backs, so the pile stops growing.
  const backs = Array.from({ length: Math.min(count, MAX_CARD_BACKS) }, (_, k) => k)
  return (
    <div className={cx('pt-captured')} data-position={position} aria-hidden="true" translate="no">
      {backs.map((k) => {
        // Four backs turn by -6, -2, 2 and 6 degrees. Earlier backs keep their angle when one is
        // added.
        const angle: CSSProperties = { rotate: `${(k - 1.5) * 4}deg` }
        // A single back is not marked as last.
        const isLast = backs.length > 1 && k === backs.length - 1
        return (
          <span key={k} className={cx('pt-captured__back', isLast && 'pt-captured__back--last')} style={angle}>
            {feltLetter}
            <EquippedCardBack width={30} />
          </span>
        )
      })}
    </div>
  )
})
