import { useCx } from '../profile/useCx'
import './LifelinePips.css'

const PIPS = Array.from({ length: 10 }, (_, index) => index)

interface LifelinePipsProps {
  lit: number
  /** The number of lifelines that were just lost. Their dots fade out. */
  lost?: number
}

/** Ten dots that show a team's remaining lifelines, in the colour of the nearest `data-team` attribute. */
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
