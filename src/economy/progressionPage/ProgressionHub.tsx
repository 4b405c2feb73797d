import { levelFromXp } from '../../accounts/career/levels'
import { HubTile } from '../../shell/controls/HubTile'
import { TileGrid } from '../../shell/controls/TileGrid'
import { formatCount } from '../../shell/texts/numberTexts'
import { type HubCardId, PROGRESSION_HUB_CARDS } from './hubCards'
import './ProgressionHub.css'

type ProgressionHubProps = {
  /** `null` until the value is loaded, like `balance` and `rating`. */
  xp: number | null
  balance: number | null
  rating: number | null
  /** Value of the URL parameter `focus`, which names the tile to highlight. */
  focus: string
  onOpen: (id: HubCardId) => void
}

const formatStat = (value: number | null) => (value === null ? '—' : formatCount(Math.floor(value)))

type HubStats = Pick<ProgressionHubProps, 'xp' | 'balance' | 'rating'>

const HUB_STATS: Readonly<Partial<Record<HubCardId, (stats: HubStats) => string>>> = {
  level: ({ xp }) => `Lv. ${xp === null ? '—' : levelFromXp(xp)}`,
  xp: ({ xp }) => `${formatStat(xp)} XP`,
  coins: ({ balance }) => formatStat(balance),
  rating: ({ rating }) => formatStat(rating),
}

/** Overview with a tile for each kind of progress. */
export function ProgressionHub({ xp, balance, rating, focus, onOpen }: ProgressionHubProps) {
  return (
    <div className="v-body progression-hub" data-testid="progression-hub">
      <TileGrid as="ul" aria-label="Progression sections" data-testid="progression-hub-grid">
        {PROGRESSION_HUB_CARDS.map(({ id, title, description, icon, testId, focusKey, variant }) => {
          const value = HUB_STATS[id]?.({ xp, balance, rating })
          return (
            <li key={id}>
              <HubTile
                {...{ icon, heading: title, text: description }}
                aria-label={`${title} — ${description}`}
                data-testid={testId}
                data-variant={variant}
                data-focused={focusKey === focus || undefined}
                onClick={() => onOpen(id)}
              >
                {value && (
                  <span className="v-heading progression-hub-value" data-testid={`${testId}-value`}>
                    {value}
                  </span>
                )}
              </HubTile>
            </li>
          )
        })}
      </TileGrid>
      <p className="progression-note" data-testid="progression-hub-compliance">
        Velmora Coins are an in-game soft currency only. They have no cash value. They cannot be withdrawn. No betting,
        deposits, or cash-out mechanics.
      </p>
    </div>
  )
}
