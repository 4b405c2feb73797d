/**
 * Figures that players read: 12,500. Grouped here, for the browser's own number texts take a slow phone a third of a
 * second to set up, at the very moment when a figure appears.
 */
export const formatCount = (value: number): string =>
  Number.isSafeInteger(value) ? String(value).replace(/\B(?=(\d{3})+$)/g, ',') : value.toLocaleString('en-US')

/** Devices whose own number texts would read the same. */
const GROUPS_ALIKE = /^en(-(US|GB|AU|NZ|IE|CA))?$/

/** The same, written as the player's device writes figures. */
export const formatLocalCount = (value: number): string =>
  GROUPS_ALIKE.test(globalThis.navigator?.language) ? formatCount(value) : value.toLocaleString()
