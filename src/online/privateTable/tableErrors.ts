import { matchServerText, type ServerTextRules } from '../room/matchServerText'

const RATE_LIMIT = ['rate_limited', 'rate-limited']
const TOO_QUICK = 'Too many quick taps — give the table a moment and try again.'

export function isRateLimitedError(text: string | null | undefined): boolean {
  return matchServerText([[RATE_LIMIT, true]], text ?? '') ?? false
}

export function createErrorMessage(text: string): string {
  return isRateLimitedError(text) ? TOO_QUICK : "We couldn't open the private table. Please try again."
}

const JOIN_ERRORS: ServerTextRules<string> = [
  [RATE_LIMIT, TOO_QUICK],
  [['not found'], 'Table not found — please double-check the code and try again.'],
  [['full', 'capacity'], 'This table is full.'],
  [['already exists'], 'This table code is already in use — please tap Create again to pick a fresh code.'],
  [['already bound'], 'This device is already in another private table — leave that one first to join here.'],
  [['seat already taken'], 'That seat just filled up — please try again, the server will pick a fresh seat.'],
  [['closed'], 'This table has already started or closed.'],
  [['expired'], 'This table code has expired.'],
  [['forbidden'], "Couldn't join this seat — please refresh and try again."],
]

export function joinErrorMessage(text: string): string {
  return matchServerText(JOIN_ERRORS, text) ?? `Couldn't join the table — ${text}`
}
