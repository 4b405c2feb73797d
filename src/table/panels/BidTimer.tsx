/*
 * Draws a ring that shrinks with the remaining time, around the number of seconds.
 */
import { useCx } from '../profile/useCx'

const RADIUS = 11
const CIRCUMFERENCE = 2 * Math.PI * RADIUS

interface BidTimerProps {
  timerSec?: number
  timerTotal?: number
}

/** Shows how many seconds are left for a bid. */
export function BidTimer({ timerSec, timerTotal }: BidTimerProps) {
  const cx = useCx()
  // The share scales the dash length: 5 of 20 seconds gives 0.25, a dash of about 17.3 on a
  // circumference of 69.1. Without a time or a total, the ring is full, which also avoids dividing
  // by 0.
  const remainingShare = timerSec === undefined || !timerTotal ? 1 : Math.min(1, timerSec / timerTotal)
  const isUrgent = timerSec !== undefined && timerSec <= 3
  return (
    <svg
      className={cx('pt-bid-timer', isUrgent && 'pt-bid-timer--urgent')}
      viewBox="0 0 28 28"
      role="timer"
      aria-label={`${timerSec ?? 0} seconds`}
      data-urgent={isUrgent || undefined}
    >
      <circle className={cx('pt-bid-timer__track')} cx={14} cy={14} r={RADIUS} />
      <circle
        className={cx('pt-bid-timer__left')}
        cx={14}
        cy={14}
        r={RADIUS}
        transform="rotate(-90 14 14)"
        strokeDasharray={`${remainingShare * CIRCUMFERENCE} ${CIRCUMFERENCE}`}
      />
      <text x={14} y={17.6} textAnchor="middle">
        {timerSec ?? 0}
      </text>
    </svg>
  )
}
