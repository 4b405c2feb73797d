import type { CSSProperties } from 'react'
import { useCountUp } from '../hooks/useCountUp'

type AnimatedNumberProps = {
  value: number
  durationMs?: number
  format?: (value: number) => string
  className?: string
  style?: CSSProperties
  testId?: string
}

/** A number that counts up or down to each new value. */
export function AnimatedNumber({ value, durationMs = 700, format, className, style, testId }: AnimatedNumberProps) {
  const { shown, counting } = useCountUp(value, { durationMs, roundValue: Math.round })
  const classes = [counting && 't-score-flash', className].filter(Boolean).join(' ')
  return (
    <span
      className={classes || undefined}
      style={{ display: 'inline-block', ...style }}
      data-testid={testId}
      translate="no"
    >
      {format ? format(shown) : String(shown)}
    </span>
  )
}
