import type { CalendarEvent, CosmeticReward } from '../calendar/eventCalendar'
import type { DrawnCup } from '../liveBracket/useDrawnCups'
import { compactSignedText, wholeNumberText } from '../prizes/coinTexts'
import type { PrizePoolSummary } from '../prizes/prizePool'
import { drawnPrizesText, ordinalLabel } from './detailTexts'
import './RewardsSection.css'

const TO_COME: readonly CosmeticReward[] = ['mythic', 'legendary', 'epic', 'rare'].map((rarity) => ({
  slug: `todo-${rarity}`,
  name: '',
  rarity,
  assetFile: '',
}))

type RewardsSectionProps = { event: CalendarEvent; summary: PrizePoolSummary; cup?: DrawnCup }

export function RewardsSection({ event, summary, cup }: RewardsSectionProps) {
  const cosmetics = event.cosmeticRewards?.length ? event.cosmeticRewards : TO_COME
  return (
    <>
      <h3 className="edv-label">Rewards · Prize pool</h3>
      <div className="edv-pool-head">
        <p className="edv-pool" data-testid="event-detail-prize-pool-title">
          {summary.prizePoolLabel}
        </p>
        {summary.prizePoolNote && (
          <p className="edv-note" data-testid="event-detail-prize-pool-note">
            {summary.prizePoolNote}
          </p>
        )}
      </div>
      <ol className="edv-prizes" data-testid="event-detail-prize-breakdown">
        {summary.payouts.map((coins, index) => (
          <li key={index}>
            <span
              role="img"
              aria-label={`${ordinalLabel(index + 1)} place pair: ${wholeNumberText(coins)} Velmora Coins, split equally between partners`}
              data-testid={`event-detail-prize-${index + 1}`}
            >
              <i className="edv-medal" />
              <small>{ordinalLabel(index + 1)}</small>
              <b>{compactSignedText(coins)} 🪙</b>
            </span>
          </li>
        ))}
      </ol>
      {cup && (
        <p className="edv-drawn" data-testid="event-detail-prize-real">
          {drawnPrizesText(summary, cup)}
        </p>
      )}
      <p className="edv-note" data-testid="event-detail-prize-trust">
        Prizes shown per pair · split equally between partners
      </p>
      <div className="edv-cosmetics" data-testid="event-detail-cosmetic-gallery">
        <h4>Cosmetic rewards · top pair</h4>
        <ul>
          {cosmetics.map(({ slug, name, rarity }, index) => (
            <li
              key={slug || index}
              className="edv-cosmetic"
              data-rarity={rarity}
              data-state={name ? 'ready' : 'todo'}
              data-testid={`event-detail-cosmetic-${slug || `todo-${index}`}`}
            >
              <i aria-hidden="true" />
              <small>{rarity}</small>
              <span className="edv-cosmetic-name">{name || 'Reward being finalised'}</span>
            </li>
          ))}
        </ul>
      </div>
    </>
  )
}
