export const DETAIL_SECTIONS = [
  { key: 'schedule', label: 'Schedule', aria: 'Show fixtures schedule', testId: 'event-detail-fixtures' },
  { key: 'bracket', label: 'Bracket', aria: 'Show single-elim bracket', testId: 'event-detail-bracket-and-prize' },
  { key: 'rewards', label: 'Rewards', aria: 'Show prize pool + payout breakdown', testId: 'event-detail-rewards' },
] as const

export type DetailSectionKey = (typeof DETAIL_SECTIONS)[number]['key']

/**
 * Media query for phones in landscape orientation, which show one section at a time. If it matches, the attribute
 * `data-phone` is set for the style sheets.
 */
export const PHONE_LANDSCAPE = '(orientation: landscape) and (max-height: 460px)'
