import { Chip } from '../../shell/controls/Card'
import { formatLocalCount } from '../../shell/texts/numberTexts'
import { CoinIcon } from './CoinIcon'
import './CoinChip.css'

type CoinChipProps = {
  /** `null` until the balance is known. */
  coins: number | null
  /** Text after the amount that says where the coins are stored, such as "on this device". */
  place?: string
  testId?: string
}

/** Shows the coins that the player can spend on this page. */
export function CoinChip({ coins, place, testId }: CoinChipProps) {
  const value = coins === null ? '—' : formatLocalCount(coins)
  return (
    <Chip className="coin-chip" tone="gold" data-testid={testId}>
      <CoinIcon />
      <strong>{value}</strong>
      {place && <span className="coin-chip-place">{place}</span>}
    </Chip>
  )
}
