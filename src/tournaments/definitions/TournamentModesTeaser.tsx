import { TOURNAMENT_DEFINITIONS, type TournamentDefinition } from './tournamentDefinitions'
import { NO_CASH_TEXT, tournamentFormatLabel } from './tournamentTexts'

/** SVG path of the icon for each tournament type: a trophy, a crown, a star, two players and a bracket. */
const ICON_PATHS: Readonly<Record<TournamentDefinition['type'], string>> = {
  daily_cup: 'M7 4h10v5a5 5 0 0 1-10 0ZM7 6H4c0 3 1 4 3 4M17 6h3c0 3-1 4-3 4M12 14v4M8 20h8',
  weekly_royale: 'm4 8 4 4 4-7 4 7 4-4-2 10H6Z',
  seasonal_championship: 'm12 4 2.4 5.4 5.6.6-4.3 3.8 1.3 5.7-5-3-5 3 1.3-5.700L4 10l5.6-.600Z',
  friend_league:
    'M8 11a3 3 0 1 0 0-6 3 3 0 0 0 0 6ZM16 11a3 3 0 1 0 0-6 3 3 0 0 0 0 6ZM3 19c0-6 10-6 10 0M13 16c2-3 8-2 8 3',
  open_bracket: 'M9 5H5v14h4M15 5h4v14h-4',
}

/** A row with the tournament types that are planned. */
export const TournamentModesTeaser = () => (
  <section data-testid="tournament-modes-teaser">
    <p>Tournament Modes</p>
    <h2>Being Prepared</h2>
    <p>Five evergreen modes unlock after launch week. For now, jump into Featured Events.</p>
    <ul className="tour-modes">
      {TOURNAMENT_DEFINITIONS.map(({ id, type, title, format, capacity }) => (
        <li key={id} aria-label={`${title} — preparing`} data-testid={`tournament-mode-teaser-${type}`}>
          <svg viewBox="0 0 24 24" className="tour-emblem" aria-hidden="true">
            <path d={ICON_PATHS[type]} />
          </svg>
          <b>{title}</b>
          <span>🔒 Soon</span>
          <span>
            {tournamentFormatLabel(format)} · {capacity} seats
          </span>
        </li>
      ))}
    </ul>
    <p>✦ Featured Events on the previous page say what each costs. ✦</p>
    <p>{NO_CASH_TEXT}</p>
  </section>
)
