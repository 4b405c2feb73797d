import { Panel } from '../../shell/controls/Panel'
import { divisionColour } from './DivisionBadge'
import { LADDER_RULES, RANKED_DIVISIONS, type RankedDivision, ratingRangeLabel } from './rankedDivisions'

/** The list of divisions, with the player's own one highlighted. `current` is `null` until it is loaded. */
export const DivisionLadder = ({ current }: { current: RankedDivision | null }) => (
  <Panel className="ranked-ladder" data-testid="ranked-ladder">
    <h2 className="v-heading">Division Ladder</h2>
    <ol>
      {RANKED_DIVISIONS.map((division) => (
        <li
          key={division.id}
          className="v-row"
          style={divisionColour(division)}
          data-active={division.id === current?.id}
          aria-current={division.id === current?.id || undefined}
          data-testid={`ranked-ladder-tier-${division.id}`}
        >
          <strong>{division.id}</strong>
          <span>{ratingRangeLabel(division)}</span>
        </li>
      ))}
    </ol>
    <p className="v-note">
      Tap Quick Play in the lobby to earn LP. Every match's rating change feeds the ladder. Up to{' '}
      {LADDER_RULES.matchesADay} matches a day count.
    </p>
  </Panel>
)
