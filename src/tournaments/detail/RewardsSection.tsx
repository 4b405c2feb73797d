import type { CalendarEvent } from '../calendar/eventCalendar'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { compactSignedText, wholeNumberText } from '../prizes/coinTexts'
import { PRIZE_LABELS, type PrizeHeadline } from '../prizes/prizeHeadline'
import { type PrizePoolSummary, splitPrizePool } from '../prizes/prizePool'
import { ordinalLabel } from './detailTexts'
import '../../accounts/tiers/metals.css'
import './RewardsSection.css'

const RANK_METALS = ['gold', 'silver', 'bronze']

type RewardsSectionProps = {
  event: CalendarEvent
  summary: PrizePoolSummary
  prize: PrizeHeadline | null
  cup?: SeededCup | null
  isPhone: boolean
}

export function RewardsSection({ event, summary, prize, cup, isPhone }: RewardsSectionProps) {
  const cosmetics = event.cosmeticRewards ?? []
  const [title, note] = prizeHeading(summary, prize, cup)
  return (
    <>
      <h3 className="edv-label">Rewards · Prize pool</h3>
      <div className="edv-pool-head">
        <p className="v-heading" data-testid="event-detail-prize-pool-title">
          {title}
        </p>
        {note && (
          <p className="v-note" data-testid="event-detail-prize-pool-note">
            {note}
          </p>
        )}
      </div>
      {prize && (
        <>
          <ol className="edv-prizes" data-testid="event-detail-prize-breakdown">
            {splitPrizePool(prize.coins).map((coins, index) => (
              <li key={index} className="v-row metal" data-tier={RANK_METALS[index]}>
                <span
                  role="img"
                  aria-label={`${ordinalLabel(index + 1)} place pair: ${wholeNumberText(coins)} Velmora Coins, split equally between partners`}
                  data-testid={`event-detail-prize-${index + 1}`}
                >
                  <i className="edv-medal" />
                  <small className="v-note">{ordinalLabel(index + 1)}</small>
                  <b>{compactSignedText(coins)} 🪙</b>
                </span>
              </li>
            ))}
          </ol>
          <p className="v-note" data-testid="event-detail-prize-trust">
            Prizes shown per pair · split equally between partners
          </p>
        </>
      )}
      {cosmetics.length > 0 && (
        <div className="edv-cosmetics" data-testid="event-detail-cosmetic-gallery">
          <h4 className="edv-label">Cosmetic rewards · top pair</h4>
          <ul>
            {cosmetics.map(({ slug, name, rarity }) => (
              <li
                key={slug}
                className="edv-cosmetic"
                data-rarity={rarity}
                data-state="ready"
                data-testid={`event-detail-cosmetic-${slug}`}
              >
                <i aria-hidden="true" />
                <small>{rarity}</small>
                <span className={`v-note ${isPhone ? 'v-unseen' : ''}`}>{name}</span>
              </li>
            ))}
          </ul>
        </div>
      )}
    </>
  )
}

/**
 * Returns title and note of the section: projected prizes before the cup is seeded, then the actual prizes and number
 * of players.
 */
function prizeHeading(
  summary: PrizePoolSummary,
  prize: PrizeHeadline | null,
  cup?: SeededCup | null,
): [title: string, note?: string] {
  if (!prize) return [cup?.isCancelled ? 'No prizes were paid' : 'The prizes are not known yet']
  if (!cup) return [summary.prizePoolLabel, summary.prizePoolNote]
  return [`${PRIZE_LABELS[prize.kind]} · ${wholeNumberText(prize.coins)}`, `${cup.players} players in the cup`]
}
