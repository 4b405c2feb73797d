type QuickRule = { readonly numeral: string; readonly before?: string; readonly bold?: string; readonly after?: string }

/** The rules of the game in six lines. */
export const KESTANI_LOBBY_QUICK_RULES: readonly QuickRule[] = [
  { numeral: '১', bold: '4 players', after: ' · 2 partnerships across the table' },
  {
    numeral: '২',
    before: 'Each player gets 4 cards · bid ',
    bold: '16-19',
    after: ' · high bidder picks a hidden trump',
  },
  {
    numeral: '৩',
    before: '4 more cards dealt · opponents may overbid with ',
    bold: '21-28',
    after: ' and pick the trump',
  },
  { numeral: '৪', before: 'Must follow led suit if possible · off-suit play stays closed until reveal' },
  { numeral: '৫', before: 'Bidder team wins if they hit their bid · last trick = +1 bonus point' },
  { numeral: '৬', before: 'Each team starts at 10 life · loss penalty scales with bid (-2 / -3 / -4)' },
]
