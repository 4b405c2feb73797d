import { useCountUp } from '../../shell/hooks/useCountUp'

/** A whole figure that counts to its new value. */
export function useAnimatedNumber(target: number, { durationMs = 720, min = 0 } = {}): number {
  const whole = (value: number) => Math.max(min, value)
  return Math.floor(useCountUp(target, { durationMs, whole, jumpWhenReduced: true }).shown)
}
