import { useCountUp } from '../hooks/useCountUp'

/** A whole figure that counts to its new value. */
export function useAnimatedNumber(target: number, { durationMs = 720, min = 0 } = {}): number {
  const whole = (value: number) => Math.max(min, value)
  return Math.floor(useCountUp(target, { durationMs, whole, jumpWhenReduced: true }).shown)
}

type CountedNumberProps = { value: number; format: (shown: number) => string }

/**
 * Counts to each new value. Draw it only once the value is known: its first one shows at once, so that nobody reads 0
 * who has more.
 */
export const CountedNumber = ({ value, format }: CountedNumberProps) => format(useAnimatedNumber(value))
