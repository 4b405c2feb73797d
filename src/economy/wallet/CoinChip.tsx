import { Chip } from '../../shell/controls/Card'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CoinSign } from './CoinSign'
import './CoinChip.css'

type CoinChipProps = {
  /** Null while nobody knows. */
  coins: number | null
  /** Where these coins are, for a player who also has others. */
  place: string
  testId?: string
}

/** A guest's gift of coins, which the lobby shows, cannot be spent: what can be is what was earned. */
export const devicePlace = (isGuest: boolean): string => (isGuest ? 'earned on this device' : 'on this device')

/** What the player can spend on this page. */
export function CoinChip({ coins, place, testId }: CoinChipProps) {
  const figure = coins === null ? '—' : formatLocalCount(coins)
  return (
    <Chip className="coin-chip" tone="gold" data-testid={testId}>
      <CoinSign />
      <strong>{figure}</strong>
      <span className="coin-chip-place">{place}</span>
    </Chip>
  )
}
