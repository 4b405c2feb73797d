import type { ProductId } from '../../shell/product/product'
import { UNLOCKED_ACHIEVEMENTS, WINS_OF_A_MASTER } from './achievements'

type Counted = { readonly game: ProductId; readonly matches_won: number; readonly hands_played: number }

/**
 * Unlocks the achievements that follow from the account's totals on all devices. They are stored without a date,
 * because the totals do not contain one, and no toast appears.
 */
export function keepEarned({ game, matches_won: won, hands_played: hands }: Counted): void {
  const proved = [
    ...(hands > 0 ? ['ach_first_hand'] : []),
    ...(won > 0 ? ['ach_first_win'] : []),
    ...(won >= WINS_OF_A_MASTER ? ['ach_match_master'] : []),
  ]
  const unlocked = UNLOCKED_ACHIEVEMENTS[game].read()
  const missing = proved.filter((id) => !unlocked.includes(id))
  if (missing.length > 0) UNLOCKED_ACHIEVEMENTS[game].write([...unlocked, ...missing])
}
