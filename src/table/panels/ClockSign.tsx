import { useCx } from '../profile/useCx'
import './ClockSign.css'

/** Drawn, for not every device has the character. */
export function ClockSign() {
  const cx = useCx()
  return <span className={cx('pt-clock-sign')}>⏱</span>
}
