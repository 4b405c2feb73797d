import type { ProductId } from '../../shell/product/product'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { DEFAULT_GAME } from './recordPerGame'
import { useCareer } from './useCareer'

/** Returns a text that explains why the match history on this device is empty, or null if no explanation is needed. */
export function useMissingHistoryNote(gameId: ProductId = DEFAULT_GAME): string | null {
  const { includesOtherDevices, isKnown, matchesPlayed } = useCareer(gameId)
  if (!isKnown) return 'Matches that you play on this device are listed here.'
  if (!includesOtherDevices) return null
  const matchesText = matchesPlayed === 1 ? 'Your match was' : `Your ${formatLocalCount(matchesPlayed)} matches were`
  return `${matchesText} played on another device. Those that you play here are listed here.`
}
