import { formatCount } from '../../shell/texts/numberTexts'
import type { ProgressionState } from '../progression/progressionState'
import { type HubCardId, PROGRESSION_HUB_CARDS } from './hubCards'
import './ProgressionHub.css'

type ProgressionHubProps = {
  state: ProgressionState
  balance: number | null
  /** The card that the address points at. */
  focus: string
  onOpen: (id: HubCardId) => void
}

const figure = (value: number) => formatCount(Math.floor(value))

const FIGURES: Readonly<Partial<Record<HubCardId, (state: ProgressionState, balance: number | null) => string>>> = {
  level: ({ level }) => `Lv. ${level}`,
  xp: ({ xp }) => `${figure(xp)} XP`,
  coins: (_, balance) => (balance === null ? '—' : figure(balance)),
  rating: ({ rating }) => figure(rating),
}

/** Everything that grows, one card each. */
export function ProgressionHub({ state, balance, focus, onOpen }: ProgressionHubProps) {
  return (
    <div className="progression-hub" data-testid="progression-hub">
      <ul className="progression-hub-grid" aria-label="Progression sections" data-testid="progression-hub-grid">
        {PROGRESSION_HUB_CARDS.map(({ id, title, description, icon, testId, focusKey, variant }) => {
          const isFocused = focusKey === focus
          const value = FIGURES[id]?.(state, balance)
          return (
            <li key={id}>
              <button
                type="button"
                className={isFocused ? 'progression-hub-card is-focused' : 'progression-hub-card'}
                aria-label={`${title} — ${description}`}
                data-testid={testId}
                data-variant={variant}
                data-focused={isFocused || undefined}
                onClick={() => onOpen(id)}
              >
                <span className="progression-hub-icon" aria-hidden="true">
                  {icon}
                </span>
                <strong>{title}</strong>
                <span className="progression-hub-words">{description}</span>
                {value && (
                  <span className="progression-hub-value" data-testid={`${testId}-value`}>
                    {value}
                  </span>
                )}
              </button>
            </li>
          )
        })}
      </ul>
      <p className="progression-note" data-testid="progression-hub-compliance">
        Velmora Coins are an in-game soft currency only. They have no cash value. They cannot be withdrawn. No betting,
        deposits, or cash-out mechanics.
      </p>
    </div>
  )
}
