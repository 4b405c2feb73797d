/**
 * Figures that players read: 12,500. Grouped here, for the browser's own number texts take a slow phone a third of a
 * second to set up, at the very moment when a figure appears.
 */
export const formatCount = (value: number): string =>
  Number.isSafeInteger(value) ? String(value).replace(/\B(?=(\d{3})+$)/g, ',') : value.toLocaleString('en-US')

/** The same, written as the player's device writes figures. */
export const formatLocalCount = (value: number): string => value.toLocaleString()
