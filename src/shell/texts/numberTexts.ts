/** Figures that players read: 12,500. The browser's number texts take a slow phone a tenth of a second to set up. */
export const formatCount = (value: number): string => value.toLocaleString('en-US')

/** The same, written as the player's device writes figures. */
export const formatLocalCount = (value: number): string => value.toLocaleString()
