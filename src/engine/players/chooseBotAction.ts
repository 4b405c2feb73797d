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

type Policy = (view: BotView, legal: readonly BotAction[]) => BotAction | null
type Policies = Readonly<Record<BOT_DECISION_KIND, Policy>>

const STANDARD: Policies = {
  FIRST_PHASE_BID: chooseFirstPhaseBid,
  HIGH_ASK_INITIAL: chooseHighAskCall,
  HIGH_ASK_COUNTER: chooseHighAskCounter,
  TRUMP_SELECTION: chooseTrumpSelection,
  PLAY_CARD: choosePlayStandard,
}

const POLICIES: Readonly<Record<BotLevel, Policies>> = {
  1: {
    FIRST_PHASE_BID: casualFirstPhaseBid,
    HIGH_ASK_INITIAL: (_view, legal) => casualHighAskAction(legal),
    HIGH_ASK_COUNTER: (_view, legal) => casualHighAskAction(legal),
    TRUMP_SELECTION: casualTrumpSelection,
    PLAY_CARD: choosePlayCasual,
  },
  2: STANDARD,
  3: { ...STANDARD, PLAY_CARD: choosePlayElite },
}

/** Returns the bot's decision, which is always one of the legal actions; null only if there are none. */
export function chooseBotAction(
  view: BotView,
  legal: readonly BotAction[],
  level: BotLevel,
  kind: BOT_DECISION_KIND,
): BotAction | null {
  if (legal.length === 0) return null
  const answer = (POLICIES[level] ?? STANDARD)[kind]?.(view, legal)
  return answer && isLegalBotAction(answer, legal) ? answer : fallbackBotAction(legal)
}
