/**
 * Holds the fixed display texts for five kinds of invalid hand, looked up by phase name. The phase
 * type is built from the kind by a template, so adding a kind makes the compiler demand a matching
 * entry in the table.
 */
export type InvalidHandKind = 'D1' | 'D2' | 'D3' | 'D4' | 'D5'
export type InvalidHandPhase = `INVALID_${InvalidHandKind}`

export interface InvalidHandText {
  readonly kind: InvalidHandKind
  readonly title: string
  readonly reason: string
}

/**
 * The compiler does not check that an entry's kind agrees with its key, so change the two
 * together.
 */
export const INVALID_HAND_TEXTS: Readonly<Record<InvalidHandPhase, InvalidHandText>> = {
  INVALID_D1: {
    kind: 'D1',
    title: 'First asker · under 10 points',
    reason: 'First asker has fewer than 10 points in their first 4 cards.',
  },
  INVALID_D2: {
    kind: 'D2',
    title: 'All-one-suit hand',
    reason: 'A player received all 8 cards in one suit.',
  },
  INVALID_D3: {
    kind: 'D3',
    title: 'Opponent team has no trump',
    reason: 'Final trump suit absent in opponent team.',
  },
  INVALID_D4: {
    kind: 'D4',
    title: 'Four Jacks · one player',
    reason: 'A player received all four Jacks. Same dealer must redeal.',
  },
  INVALID_D5: {
    kind: 'D5',
    title: 'Full hand · under 10 points',
    reason: 'A player has fewer than 10 total points across their full 8-card hand.',
  },
}
