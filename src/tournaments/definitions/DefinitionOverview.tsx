import { StarEmblem } from './StarEmblem'
import { TOURNAMENT_DEFINITIONS } from './tournamentDefinitions'
import { NO_CASH_TEXT, tournamentFormatLabel } from './tournamentTexts'

/** Shows a tile for each tournament type. A click on a tile opens the details. */
export const DefinitionOverview = ({ onSelect }: { onSelect: (id: string) => void }) => (
  <>
    <h2 data-testid="tournaments-overview-title">Choose Your Tournament</h2>
    <section aria-label="Tournament overview" data-testid="tournaments-hub">
      <ul className="tour-tiles" data-testid="tournaments-hub-grid">
        {TOURNAMENT_DEFINITIONS.map(({ id, title, format, capacity }) => (
          <li key={id}>
            <button
              type="button"
              aria-label={`${title} — open details`}
              data-testid={`tournaments-card-${id}`}
              onClick={() => onSelect(id)}
            >
              <StarEmblem />
              <span>{title}</span>
              <span>Preview</span>
              <b>{tournamentFormatLabel(format)}</b>
              <span>{capacity} seats · Free entry</span>
              <span>In-game items only</span>
              <span>View Details →</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
    <p data-testid="tournaments-compliance-chip">{NO_CASH_TEXT}</p>
  </>
)
