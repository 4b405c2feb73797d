/*
 * Routes a bot's pending decision to a strategy function, picked first by level and then by the
 * kind of decision. The strategies get the bot's view and the legal actions and propose one
 * action. That proposal is checked against the legal actions before it is returned, so a strategy
 * may return null or something illegal without breaking the game.
 */
import {
  type BOT_DECISION_KIND,
  type BotAction,
  type BotLevel,
  fallbackBotAction,
  isLegalBotAction,
} from './botActions'
import {
  casualFirstPhaseBid,
  casualHighAskAction,
  casualTrumpSelection,
  chooseFirstPhaseBid,
  chooseHighAskCall,
  chooseHighAskCounter,
  chooseTrumpSelection,
} from './botBidding'
import type { BotView } from './botView'
import { choosePlayCasual, choosePlayElite, choosePlayStandard } from './choosePlay'

type DecisionFunction = (view: BotView, legalActions: readonly BotAction[]) => BotAction | null
type DecisionFunctions = Readonly<Record<BOT_DECISION_KIND, DecisionFunction>>

const STANDARD: DecisionFunctions = {
  FIRST_PHASE_BID: chooseFirstPhaseBid,
  HIGH_ASK_INITIAL: chooseHighAskCall,
  HIGH_ASK_COUNTER: chooseHighAskCounter,
  TRUMP_SELECTION: chooseTrumpSelection,
  PLAY_CARD: choosePlayStandard,
}

const DECISIONS_BY_LEVEL: Readonly<Record<BotLevel, DecisionFunctions>> = {
  1: {
    FIRST_PHASE_BID: casualFirstPhaseBid,
    // The wrapper drops the view, because `casualHighAskAction` takes the legal actions as its
    // first parameter.
    HIGH_ASK_INITIAL: (_view, legalActions) => casualHighAskAction(legalActions),
    HIGH_ASK_COUNTER: (_view, legalActions) => casualHighAskAction(legalActions),
    TRUMP_SELECTION: casualTrumpSelection,
    PLAY_CARD: choosePlayCasual,
  },
  2: STANDARD,
  3: { ...STANDARD, PLAY_CARD: choosePlayElite },
}

/** Returns the bot's decision, which is always one of the legal actions; null only if there are none. */
export function chooseBotAction(
  view: BotView,
  legalActions: readonly BotAction[],
  level: BotLevel,
  kind: BOT_DECISION_KIND,
): BotAction | null {
  if (legalActions.length === 0) return null
  // A level without an entry plays as `STANDARD`, and a kind without a function gives undefined,
  // which ends in the fallback below.
  const result = (DECISIONS_BY_LEVEL[level] ?? STANDARD)[kind]?.(view, legalActions)
  return result && isLegalBotAction(result, legalActions) ? result : fallbackBotAction(legalActions)
}
