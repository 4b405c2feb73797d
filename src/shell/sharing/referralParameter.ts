/** The URL parameter that contains a friend's invite code. */
export const REFERRAL_PARAMETER = 'ref'
