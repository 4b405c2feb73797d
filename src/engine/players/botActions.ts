import type { FirstPhaseBid, SecondPhaseBid } from '../rules/bids'

export type BotAction =
  | { readonly type: 'BID'; readonly value: FirstPhaseBid; readonly trumpCardId?: string }
  | { readonly type: 'PASS' }
  | { readonly type: 'CALL_120'; readonly trumpCardId?: string }
  | { readonly type: 'COUNTER_BID'; readonly value: SecondPhaseBid; readonly trumpCardId?: string }
  | { readonly type: 'SELECT_TRUMP'; readonly cardId: string }
  | { readonly type: 'PLAY_CARD'; readonly cardId: string }

export type BOT_DECISION_KIND =
  'FIRST_PHASE_BID' | 'HIGH_ASK_INITIAL' | 'HIGH_ASK_COUNTER' | 'TRUMP_SELECTION' | 'PLAY_CARD'

/** The playing strength of a bot: 1 is casual, 2 standard, 3 elite. */
export type BotLevel = 1 | 2 | 3

/** True if both actions are the same. Bids are compared by their value only, and not by their trump card. */
function isSameAction(first: BotAction, second: BotAction): boolean {
  if (first.type === 'BID' || first.type === 'COUNTER_BID') {
    return second.type === first.type && second.value === first.value
  }
  if (first.type === 'SELECT_TRUMP' || first.type === 'PLAY_CARD') {
    return second.type === first.type && second.cardId === first.cardId
  }
  return first.type === second.type
}

export function isLegalBotAction(action: BotAction, legalActions: readonly BotAction[]): boolean {
  return legalActions.some((legalAction) => isSameAction(legalAction, action))
}

export function fallbackBotAction(legalActions: readonly BotAction[]): BotAction | null {
  return legalActions.find((action) => action.type === 'PASS') ?? legalActions[0] ?? null
}
