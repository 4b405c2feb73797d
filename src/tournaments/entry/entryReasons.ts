export type EntryStatus = 'success' | 'already_entered' | 'insufficient_coins' | 'invalid' | 'error'

const SERVER_REASONS = {
  ENTERED: { status: 'success', message: "You're in. Good luck!" },
  ALREADY_ENTERED: { status: 'already_entered', message: "You're already entered for this phase." },
  INSUFFICIENT_COINS: { status: 'insufficient_coins', message: 'Not enough Velmora Coins to enter this phase.' },
  INVALID_INPUT: { status: 'invalid', message: "Couldn't enter — invalid event info." },
  INVALID_PHASE: { status: 'invalid', message: "This phase isn't accepting entries." },
  INVALID_PARTNER: { status: 'invalid', message: "Partner can't be yourself." },
} as const satisfies Record<string, { status: EntryStatus; message: string }>

/** Reason codes that this client adds for requests without a valid response. */
const CLIENT_REASONS = {
  NOT_AUTHENTICATED: { status: 'error', message: 'Sign-in expired — please sign in again.' },
  NETWORK_OR_DB_ERROR: { status: 'error', message: "Couldn't enter — please try again." },
} as const satisfies Record<string, { status: EntryStatus; message: string }>

export type ServerReasonCode = keyof typeof SERVER_REASONS
export type EntryReasonCode = ServerReasonCode | keyof typeof CLIENT_REASONS

const ALL_REASONS: ReadonlyMap<string, { status: EntryStatus; message: string }> = new Map(
  Object.entries({ ...SERVER_REASONS, ...CLIENT_REASONS }),
)

export const isServerReasonCode = (code: string): code is ServerReasonCode => Object.hasOwn(SERVER_REASONS, code)

export const entryStatusOf = (code: string): EntryStatus =>
  isServerReasonCode(code) ? SERVER_REASONS[code].status : 'error'

export const entryReasonMessage = (code: string): string =>
  ALL_REASONS.get(code)?.message ?? CLIENT_REASONS.NETWORK_OR_DB_ERROR.message

/** Shown while the player's entry is loading, so that players who have already entered do not see an entry button. */
export const CHECKING_ENTRY_TEXT = 'Looking for your entry…'

/** Error text for guests who try to enter a tournament. */
export const SIGN_IN_TEXT = 'Sign in to enter — guests can preview only.'
