/*
 * Shows one radio card per pacing mode and saves the mode that the player clicks. The selection is
 * not kept in component state. It is read from the matchPacing store, so a click calls
 * setMatchPacing, which publishes the mode and dispatches an event, and that event renders the
 * cards again with the new selection. A change in another tab arrives through the same event once
 * initMatchPacing has run.
 */
import { type ReactNode, useSyncExternalStore } from 'react'
import { HeroHead } from '../../shell/controls/HeroHead'
import {
  currentMatchPacing,
  MATCH_PACING_MODES,
  type MatchPacingMode,
  setMatchPacing,
  subscribeMatchPacing,
} from './matchPacing'
import './MatchPacingSelector.css'

/**
 * The gradient string is both the id of the card's SVG gradient and the target of its stroke
 * reference, so each mode needs its own value. Icons are drawn around the origin, because the
 * card's view box runs from -25 to 25 on both axes.
 */
type PacingCopy = { title: string; card: string; decision: string; text: string; gradient: string; icon: ReactNode }

/**
 * The times are written by hand, while the bots' real delays come from pacedBotDelay. A test
 * compares the two, so change them together and keep the "number, space, s per" form that it
 * searches for. The order of the cards comes from MATCH_PACING_MODES, not from this object.
 */
const PACING_COPY: Record<MatchPacingMode, PacingCopy> = {
  fast: {
    title: 'Fast',
    card: '~1.4 s per card',
    decision: '~2.2 s per bid',
    text: 'For seasoned players who want to keep the rhythm tight.',
    gradient: 'pacing-icon-fast',
    icon: <path d="M-14-11-3 0l-11 11M3-11 14 0 3 11" />,
  },
  standard: {
    title: 'Standard',
    card: '2.5 s per card',
    decision: '4 s per bid',
    text: 'The default cadence. Premium, deliberate, the table breathes.',
    gradient: 'pacing-icon-std',
    icon: <path d="M-5-11 6 0-5 11" />,
  },
  slow: {
    title: 'Slow',
    card: '3 s per card',
    decision: '4.8 s per bid',
    text: 'For learning the rules or savoring every move.',
    gradient: 'pacing-icon-slow',
    icon: (
      <>
        <path d="M-11-15h22M-11 15h22M-8-15c0 9 6 10 6 15S-8 6-8 15M8-15c0 9-6 10-6 15S8 6 8 15" />
        <path d="M-4-7h8L0-3zM-6 13c1-5 4-6 6-6s5 1 6 6z" fill="currentColor" stroke="none" />
      </>
    ),
  },
}

/**
 * Setting showsBotTimes to false hides only the two lines with seconds. The pace can still be
 * chosen.
 */
export function MatchPacingSelector({ showsBotTimes = true }: { showsBotTimes?: boolean }) {
  // The snapshot is a plain string, so React sees equal values as unchanged. It falls back to the
  // stored mode and then to "standard", which means one card is selected even before a choice.
  const currentPacing = useSyncExternalStore(subscribeMatchPacing, currentMatchPacing)

  return (
    <section className="match-pacing" aria-label="Match pacing preference" data-testid="match-pacing-selector">
      <HeroHead
        level={3}
        eyebrow="Match Pacing"
        title="Choose your rhythm"
        subtitle="How fast should AI opponents think? Applies to Quick Play matches from this device."
      />
      <div className="match-pacing-cards" role="radiogroup" aria-label="Match pacing mode">
        {MATCH_PACING_MODES.map((mode) => (
          <PacingCard
            key={mode}
            mode={mode}
            showsBotTimes={showsBotTimes}
            selected={mode === currentPacing}
            onChoose={() => setMatchPacing(mode)}
          />
        ))}
      </div>
    </section>
  )
}

interface PacingCardProps {
  mode: MatchPacingMode
  showsBotTimes: boolean
  /**
   * Sets aria-checked, the data-selected attribute and the visible check mark. The mark is hidden
   * from screen readers because aria-checked already tells them.
   */
  selected: boolean
  onChoose: () => void
}

function PacingCard({ mode, showsBotTimes, selected, onChoose }: PacingCardProps) {
  const copy = PACING_COPY[mode]
  return (
    <button
      type="button"
      role="radio"
      aria-checked={selected}
      className="v-card v-tile match-pacing-card"
      data-lifts
      data-mode={mode}
      data-selected={selected}
      data-testid={`match-pacing-card-${mode}`}
      onClick={onChoose}
    >
      <svg viewBox="-25 -25 50 50" aria-hidden="true">
        <defs>
          <linearGradient id={copy.gradient} x1="0" y1="-18" x2="0" y2="18" gradientUnits="userSpaceOnUse">
            <stop offset="0" stopColor="#fff3cf" />
            <stop offset="0.5" stopColor="#d9a944" />
            <stop offset="1" stopColor="#7a5514" />
          </linearGradient>
        </defs>
        <g fill="none" stroke={`url(#${copy.gradient})`} strokeWidth="3.5" strokeLinecap="round" strokeLinejoin="round">
          {copy.icon}
        </g>
      </svg>
      <span className="match-pacing-title">{copy.title}</span>
      {showsBotTimes && (
        <span className="match-pacing-times">
          {copy.card}
          <br />
          {copy.decision}
        </span>
      )}
      <span className="match-pacing-text">{copy.text}</span>
      {selected && (
        <span className="match-pacing-check" aria-hidden="true">
          ✓
        </span>
      )}
    </button>
  )
}
