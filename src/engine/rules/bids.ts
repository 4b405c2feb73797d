/** Bid values on the first four cards. */
export const FIRST_PHASE_BIDS = [60, 70, 80, 90, 100] as const

/** Bid values once all eight cards are dealt. */
export const SECOND_PHASE_BIDS = [120, 130, 140, 150] as const

/** All bid values; 110 does not exist. */
export const VALID_BID_VALUES = [...FIRST_PHASE_BIDS, ...SECOND_PHASE_BIDS] as const

export type FirstPhaseBid = (typeof FIRST_PHASE_BIDS)[number]
export type SecondPhaseBid = (typeof SECOND_PHASE_BIDS)[number]
export type BidValue = (typeof VALID_BID_VALUES)[number]

export function isBidValue(value: unknown): value is BidValue {
  return VALID_BID_VALUES.some((bid) => bid === value)
}
