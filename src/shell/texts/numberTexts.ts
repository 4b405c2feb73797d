/**
 * Formats a number as 12,500. The first call of `toLocaleString` takes 300 ms on slow phones, so the digits are grouped
 * without it.
 */
export const formatCount = (value: number): string =>
  Number.isSafeInteger(value) ? String(value).replace(/\B(?=(\d{3})+$)/g, ',') : value.toLocaleString('en-US')

/** Languages that write 12500 as 12,500, as `formatCount` does. */
const COMMA_GROUPING_LANGUAGES = /^en(-(US|GB|AU|NZ|IE|CA))?$/

/** Formats a number in the device's language. */
export const formatLocalCount = (value: number): string =>
  COMMA_GROUPING_LANGUAGES.test(globalThis.navigator?.language) ? formatCount(value) : value.toLocaleString()
