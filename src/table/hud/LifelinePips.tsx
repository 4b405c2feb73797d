import { useCx } from '../profile/useCx'
import './LifelinePips.css'

const PIPS = Array.from({ length: 10 }, (_, index) => index)

interface LifelinePipsProps {
  lit: number
  /** So many after them go out before the player's eyes. */
  lost?: number
}

/** Ten lights in the colour of the `data-team` around them. */
export function LifelinePips({ lit, lost = 0 }: LifelinePipsProps) {
  const cx = useCx()
  return (
    <span className={cx('pt-pips')} aria-hidden="true">
      {PIPS.map((index) => (
        <i
          key={index}
          className={cx('pt-pip', index < lit && 'pt-pip--lit', index >= lit && index < lit + lost && 'pt-pip--lost')}
        />
      ))}
    </span>
  )
}
