import { useCountUp } from '../hooks/useCountUp'

/** Returns a whole number that counts up or down to each new `target`. */
export function useAnimatedNumber(target: number, { durationMs = 720, min = 0 } = {}): number {
  const clamp = (value: number) => Math.max(min, value)
  return Math.floor(useCountUp(target, { durationMs, roundValue: clamp, respectsReducedMotion: true }).shown)
}

type CountedNumberProps = { value: number; format: (shown: number) => string }

/**
 * A number that counts to each new value. Render it only once the value is known: the first value is shown without
 * counting, so that a player with coins never reads 0.
 */
export const CountedNumber = ({ value, format }: CountedNumberProps) => format(useAnimatedNumber(value))
