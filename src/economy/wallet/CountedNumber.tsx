import { useAnimatedNumber } from './useAnimatedNumber'

type CountedNumberProps = { value: number; format: (shown: number) => string }

/**
 * Counts to each new value. Draw it only once the value is known: its first one shows at once, so that nobody reads 0
 * who has more.
 */
export const CountedNumber = ({ value, format }: CountedNumberProps) => format(useAnimatedNumber(value))
