import type { AchievementTier } from '../../accounts/career/achievements'
import { SYMBOLS, type SymbolName } from './symbols'
import './TrophyMedal.css'

/** Name of the symbol on a medal, optionally followed by a short text to show with it, such as "hand 10". */
export type Emblem = SymbolName | `${SymbolName} ${string}`

/** Medal of a trophy, in the metal of its tier. */
export function TrophyMedal({ tier, emblem }: { tier: AchievementTier; emblem: Emblem }) {
  const [symbol, count] = emblem.split(' ') as [SymbolName, string?]
  return (
    <span className="k29-medal" data-tier={tier} aria-hidden="true">
      <svg viewBox="0 0 24 24">{SYMBOLS[symbol]}</svg>
      {count && <b>{count}</b>}
    </span>
  )
}
