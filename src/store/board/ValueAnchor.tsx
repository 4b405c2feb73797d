import { formatCount } from '../../shell/texts/numberTexts'
import { affordableEntries, STANDARD_TOURNAMENT_ENTRY_COINS } from '../catalogue/storeCatalogue'

/** What coins are worth, measured in tournament entries. `coins`: null while nobody knows the balance. */
export function ValueAnchor({ coins }: { coins: number | null }) {
  const entries = affordableEntries(coins ?? 0)
  return (
    <p
      className="store-anchor"
      role="note"
      aria-label={`Standard tournament entry is ${STANDARD_TOURNAMENT_ENTRY_COINS} Velmora Coins per player, paid once. In-game soft currency only.`}
      data-testid="store-value-anchor"
    >
      <span>
        Standard tournament entry: <b>{formatCount(STANDARD_TOURNAMENT_ENTRY_COINS)} coins/player</b>
      </span>
      {coins !== null && (
        <span data-testid="store-entries-available">
          Your balance <b>{formatCount(coins)} 🪙</b> · <b>{entries}</b> {entries === 1 ? 'entry' : 'entries'} available
        </span>
      )}
      <span>in-game soft currency only</span>
    </p>
  )
}
