import { useCx } from '../profile/useCx'
import './LifelinePips.css'

const PIPS = Array.from({ length: 10 }, (_, index) => index)

interface LifelinePipsProps {
  lit: number
}

/** Ten lights in the colour of the `data-team` around them. */
export function LifelinePips({ lit }: LifelinePipsProps) {
  const cx = useCx()
  return (
    <span className={cx('pt-pips')} aria-hidden="true">
      {PIPS.map((index) => (
        <i key={index} className={cx('pt-pip', index < lit && 'pt-pip--lit')} />
      ))}
    </span>
  )
}
