const GROUPED = new Intl.NumberFormat('en-US')

/** Figures that players read: 12,500. */
export const formatCount = (value: number): string => GROUPED.format(value)
