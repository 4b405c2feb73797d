/*
 * Renders the daily bonus as a tile whose text and buttons follow from the kind of state passed
 * in. The card holds no state of its own: claiming and retrying call functions inside the given
 * state, and the new state then arrives through the props. The outer component supplies the frame
 * and its label, the inner one the content for each kind.
 */
import { Button } from '../../shell/controls/Button'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { DailyTile, type DailyTileVariant } from './DailyTile'
import { SparkIcon } from './dailyIcons'
import { GuestRewardLink } from './GuestRewardLink'
import { nextRewardTime } from './nextRewardTime'
import type { DailyBonusState } from './useDailyBonus'

/**
 * Read out as the label of the whole tile. 'off' has no entry because the card returns before the
 * lookup.
 */
const LABELS = {
  guest: 'Daily Bonus — sign in to claim',
  loading: 'Checking Daily Bonus',
  error: 'Daily Bonus error',
  claimed: 'Daily Bonus already claimed today',
  available: 'Daily Bonus available',
} as const

type DailyBonusCardProps = { state: DailyBonusState; variant?: DailyTileVariant }

/** Shows today's bonus with a button to claim it. Renders nothing while the economy is turned off. */
export function DailyBonusCard({ state, variant = 'compact' }: DailyBonusCardProps) {
  if (state.kind === 'off') return null
  return (
    <DailyTile
      testId="daily-bonus"
      className="daily-bonus"
      variant={variant}
      state={state.kind}
      label={LABELS[state.kind]}
      title="Daily Bonus"
      icon={<SparkIcon />}
    >
      <DailyBonusContent state={state} />
    </DailyTile>
  )
}

/**
 * Exclude removes 'off', which the card has already handled, so the switch needs no case for it.
 */
function DailyBonusContent({ state }: { state: Exclude<DailyBonusState, { kind: 'off' }> }) {
  const status = (text: string) => (
    <span className="daily-tile-status" data-testid="daily-bonus-status">
      {text}
    </span>
  )
  const day = (number: number) => (
    <span className="daily-tile-day" data-testid="daily-bonus-day">
      Day {number}
    </span>
  )
  // Checking `kind` also narrows the type, which gives access to the snapshot or to the functions
  // of that state.
  switch (state.kind) {
    case 'guest':
      return (
        <>
          <Link className="v-link" to={currentProduct().routes.signIn} data-testid="daily-bonus-status">
            Sign in to claim Daily Bonus
          </Link>
          <GuestRewardLink />
        </>
      )
    case 'loading':
      return status('Checking Daily Bonus…')
    case 'error':
      return (
        <>
          {status("Couldn't sync Daily Bonus")}
          <Button size="small" aria-label="Retry Daily Bonus" data-testid="daily-bonus-retry" onClick={state.retry}>
            Retry
          </Button>
        </>
      )
    // Shows the day already reached, whereas the available bonus shows the day that a claim would
    // reach.
    case 'claimed':
      return (
        <>
          {day(state.snapshot.currentStreakDay)}
          {status(`claimed · next at ${nextRewardTime()}`)}
        </>
      )
    // While a claim is running, the button is disabled so that a second press cannot send another
    // one.
    case 'available': {
      const { nextStreakDay, coinsAvailable, xpAvailable } = state.snapshot
      return (
        <>
          {day(nextStreakDay)}
          <span className="daily-tile-amount" data-testid="daily-bonus-amount">
            +{formatCount(coinsAvailable)} Velmora Coins · +{formatCount(xpAvailable)} XP
          </span>
          <Button
            tone="gold"
            size="small"
            disabled={state.claiming}
            aria-label={`Claim Daily Bonus — Day ${nextStreakDay}`}
            data-testid="daily-bonus-claim"
            onClick={state.claim}
          >
            {state.claiming ? 'Claiming…' : 'Claim'}
          </Button>
        </>
      )
    }
  }
}
