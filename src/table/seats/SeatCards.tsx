/*
 * Draws a small fan of card backs that hints at the number of cards in a hand, without showing
 * more than five.
 */
import type { CSSProperties } from 'react'
import { EquippedCardBack } from '../../cardart/EquippedCardBack'
import { useCx } from '../profile/useCx'
import './SeatCards.css'

const MAX_CARD_BACKS = 5

/** The face-down cards of another seat. Each new card is dealt with an animation. */
export function SeatCards({ count }: { count: number }) {
  const cx = useCx()
  if (count <= 0) return null
  return (
    <div className={cx('pt-seat-cards')} aria-hidden="true">
      {Array.from({ length: Math.min(count, MAX_CARD_BACKS) }, (_, index) => {
        // Tells the stylesheet which place in the fan a card has, from 0 to 4. With the index as
        // key, going from 2 to 3 cards mounts only the third back and leaves the others alone;
        // from 5 to 6, nothing new is mounted.
        const style: CSSProperties & Record<'--pt-back', number> = { '--pt-back': index }
        return (
          <i key={index} className={cx('pt-seat-cards__back')} style={style}>
            <EquippedCardBack width={21} />
          </i>
        )
      })}
    </div>
  )
}
