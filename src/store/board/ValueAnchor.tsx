/*
 * Renders a line of notes about the value of coins. Two conditions shape it independently: whether
 * cups are still to come, and whether the balance is known.
 */
import { areCupsOver } from '../../economy/catalogues/cupSeason'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { affordableEntries, STANDARD_TOURNAMENT_ENTRY_COINS } from '../catalogue/storeCatalogue'

const ENTRY_LABEL = `Standard tournament entry is ${STANDARD_TOURNAMENT_ENTRY_COINS} Velmora Coins per player, paid once. In-game soft currency only.`

/**
 * A balance of 0 is a known one and is shown; only `null` hides that part.
 */
type ValueAnchorProps = {
  /** `null` until the balance is known. */
  coins: number | null
  /** Guests cannot enter tournaments. */
  isGuest: boolean
}

/** Shows the player's coins and, until the last cup, how many tournament entries they can pay for. */
export function ValueAnchor({ coins, isGuest }: ValueAnchorProps) {
  // Once the cups are over, the fee, the entry count, the sign-in link and the label about entries
  // all disappear, while the balance and the closing note stay.
  const hasCups = !areCupsOver()
  return (
    <p
      className="v-note store-anchor"
      role="note"
      aria-label={hasCups ? ENTRY_LABEL : undefined}
      data-testid="store-value-anchor"
    >
      {hasCups && (
        <span>
          Standard tournament entry: <b>{formatCount(STANDARD_TOURNAMENT_ENTRY_COINS)} coins/player</b>
        </span>
      )}
      {coins !== null && (
        <span data-testid="store-entries-available">
          Your balance <b>{formatCount(coins)} 🪙</b>
          {hasCups && <> · {isGuest ? <SignInLink /> : <EntryCount entries={affordableEntries(coins)} />}</>}
        </span>
      )}
      <span>in-game soft currency only</span>
    </p>
  )
}

const SignInLink = () => (
  <Link className="v-reach" to={currentProduct().routes.signIn}>
    Sign in to enter
  </Link>
)

/**
 * Only exactly 1 takes the singular, so a balance below the fee reads "0 entries available".
 */
const EntryCount = ({ entries }: { entries: number }) => (
  <>
    <b>{formatCount(entries)}</b> {entries === 1 ? 'entry' : 'entries'} available
  </>
)
