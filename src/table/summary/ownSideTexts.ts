/** Headings of a match summary by the player's result. */
export const RESULT_HEADINGS = { win: 'Victory', loss: 'Defeat', draw: 'Honours Even' } as const

/** The names of the teams from the player's side, as at the table. */
export const OWN_TEAM_NAMES = { name: 'Your team', shortName: 'Us' }
export const OTHER_TEAM_NAMES = { name: 'Their team', shortName: 'Them' }

/** The hand that has decided a match. */
export interface LastHand {
  readonly number: number
  /** The name of the bidder, or null for the local player. */
  readonly bidder: string | null
  readonly bid: number
  readonly isMade: boolean
}

/** Returns a text that names the result of the match, and the last hand, which decided it. */
export function resultText(isWon: boolean, lastHand: LastHand | null): string {
  const [result, losingSide] = isWon ? ['You won', 'their'] : ['You lost', 'your']
  if (!lastHand) return `${result}: ${losingSide} team has no lifelines left.`
  const { number, bidder, bid, isMade } = lastHand
  const bidOutcome = isMade
    ? `${bidder ?? 'you'} made ${bid}`
    : `${bidder === null ? 'your' : `${bidder}’s`} ${bid} was defeated`
  return `${result}: ${losingSide} last lifelines went in hand ${number}, when ${bidOutcome}.`
}
