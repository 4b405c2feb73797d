/*
 * Renders the free daily coins as a card: a medallion and the cycle's total, a strip with one
 * entry per day, and a button to the page of the daily reward. Amounts come from the catalogue's
 * schedule, and the total from its separate constant, so the card does no adding up. Nothing is
 * claimed here, and the card doesn't know which day the player has reached.
 */
import { useNavigate } from 'react-router'
import { CoinIcon } from '../../economy/wallet/CoinIcon'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { currentProduct } from '../../shell/product/product'
import { formatCount } from '../../shell/texts/numberTexts'
import { Coin, GoldDefs } from '../art/gold'
import { compactCoinAmount, DAILY_COIN_CYCLE_TOTAL, DAILY_COIN_SCHEDULE } from '../catalogue/storeCatalogue'
import './freeCards.css'
import './DailyCoinsCard.css'

/**
 * Shared by `GoldDefs` and the three coins, and different from the prefix of the ad ticket,
 * because gradient ids apply to the whole page.
 */
const ID_PREFIX = 'store-daily'

/**
 * Scale for the bars in the strip, calculated once when the module loads. The schedule must not be
 * empty, since the maximum of nothing is -Infinity.
 */
const HIGHEST_REWARD = Math.max(...DAILY_COIN_SCHEDULE)

/**
 * The middle coin comes after the outer two so that it overlaps them, and the numeral comes last
 * to lie on top. The coins have no monogram, which would sit under the numeral.
 */
const Medallion = ({ testId }: { testId: string }) => (
  <svg className="daily-coins-medallion" viewBox="0 0 60 44" aria-hidden="true" focusable="false" data-testid={testId}>
    <defs>
      <GoldDefs id={ID_PREFIX} />
    </defs>
    <Coin id={ID_PREFIX} x={14} y={25} r={12} tilt={-14} />
    <Coin id={ID_PREFIX} x={46} y={25} r={12} tilt={14} />
    <Coin id={ID_PREFIX} x={30} y={21} r={17} />
    <text
      x="30"
      y="28"
      textAnchor="middle"
      fill="#6b3f08"
      fontFamily="var(--font-display)"
      fontSize="19"
      fontWeight="800"
    >
      7
    </text>
  </svg>
)

type DailyCoinsCardProps = {
  testId?: string
  /** Replaces the default link to the daily reward. */
  onView?: () => void
}

/** Shows the daily rewards of seven days, and links to the page where they are claimed. */
export function DailyCoinsCard({ testId = 'store-daily-card', onView }: DailyCoinsCardProps) {
  // Called even when `onView` is given, because hooks must run in the same order on each render.
  // The card therefore needs a router around it either way.
  const navigate = useNavigate()
  const total = formatCount(DAILY_COIN_CYCLE_TOTAL)
  // `onView` replaces the navigation completely. Otherwise the route is looked up at the click,
  // and `?focus=daily` is appended, so the route itself must not contain a query.
  const openDailyReward = onView ?? (() => navigate(`${currentProduct().routes.progression}?focus=daily`))
  return (
    <section
      className="v-card v-panel free-card daily-coins"
      aria-label={`Daily Coins — fixed 7-day schedule totalling ${total} Velmora Coins per cycle`}
      data-testid={testId}
    >
      <header className="free-card-head">
        <Medallion testId={`${testId}-medallion`} />
        <div className="free-card-title">
          <Eyebrow>Free Every Day</Eyebrow>
          <h3 className="v-heading">Daily Coins</h3>
        </div>
        <Chip
          tone="gold"
          className="daily-coins-total"
          role="img"
          aria-label={`${total} Velmora Coins per cycle`}
          data-testid={`${testId}-total`}
        >
          {total} <small>🪙 / 7d</small>
        </Chip>
      </header>
      <ol
        className="daily-coins-strip"
        aria-label="Daily reward schedule, day 1 through day 7"
        data-testid={`${testId}-strip`}
      >
        {DAILY_COIN_SCHEDULE.map((coins, index) => {
          // Days count from 1: index 0 becomes day 1, and this number also goes into the key, the
          // label and the test id.
          const day = index + 1
          // Decided by position, not by amount: the last day gets the emphasis. The bars compare
          // amounts instead, so with a highest reward of 2000 a day with 500 has a bar of 25%.
          // Both agree as long as the schedule ends with its highest reward.
          const isHighestReward = day === DAILY_COIN_SCHEDULE.length
          return (
            <li
              key={day}
              className={isHighestReward ? 'v-row v-awaits' : 'v-row'}
              aria-label={`Day ${day} — ${formatCount(coins)} Velmora Coins`}
              data-day={day}
              data-peak={isHighestReward}
              data-testid={`${testId}-day-${day}`}
            >
              <small>D{day}</small>
              <span data-size={isHighestReward ? 'lg' : 'sm'}>
                <CoinIcon />
              </span>
              <b>{compactCoinAmount(coins)}</b>
              <i aria-hidden="true">
                <i style={{ height: `${(coins / HIGHEST_REWARD) * 100}%` }} />
              </i>
            </li>
          )
        })}
      </ol>
      <footer className="free-card-foot">
        <p className="v-note">Fixed schedule · no randomness · resets each 7-day cycle.</p>
        <Button
          tone="gold"
          size="small"
          aria-label="View the full daily reward schedule"
          data-testid={`${testId}-cta`}
          onClick={openDailyReward}
        >
          View schedule <span aria-hidden="true">›</span>
        </Button>
      </footer>
    </section>
  )
}
