/*
 * Gives bots their names and tiers. A numeric level is mapped to a tier, the tier selects a list
 * of names, and the list is shuffled so that the names differ until it runs out.
 */
import { type RandomSource, shuffled } from './random'

export type BotTier = 'Casual' | 'Pro' | 'Elite'

export const BOT_NAMES_BY_TIER: Readonly<Record<BotTier, readonly string[]>> = {
  Casual: ['Pim', 'Tova', 'Rilo', 'Bexa', 'Edo', 'Suli'],
  Pro: ['Lenn', 'Pavi', 'Oska', 'Tiro', 'Sabe', 'Quin'],
  Elite: ['Altor', 'Cephra', 'Sirel', 'Lyrex', 'Quorin', 'Vantor'],
}

const TIER_LABELS: Readonly<Record<BotTier, string>> = {
  Casual: 'AI · CASUAL',
  Pro: 'AI · PRO',
  Elite: 'AI · MASTER',
}

export interface BotIdentity {
  readonly name: string
  readonly tier: BotTier
}

/**
 * Every level other than 1 and 3 counts as Pro.
 */
export function botTierForLevel(level: number): BotTier {
  if (level === 1) return 'Casual'
  return level === 3 ? 'Elite' : 'Pro'
}

export function botTierLabel(tier: BotTier): string {
  return TIER_LABELS[tier]
}

function pickBotNames(options: {
  readonly count: number
  readonly tier?: BotTier
  readonly rng?: RandomSource
}): BotIdentity[] {
  const { count, tier = botTierForLevel(2), rng = Math.random } = options
  if (count <= 0) return []
  const names = shuffled(BOT_NAMES_BY_TIER[tier], rng)
  // The index wraps around: with six names, the seventh bot gets the first name again. An empty
  // list would leave the names undefined.
  return Array.from({ length: count }, (_, k) => ({ name: names[k % names.length], tier }))
}

export function botNames(count: number, tier: BotTier = 'Pro', rng: RandomSource = Math.random): string[] {
  return pickBotNames({ count, tier, rng }).map((bot) => bot.name)
}
