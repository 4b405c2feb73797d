/*
 * Renders the hands of a summary as an ordered list, from rows that are already worded and
 * numbered. Only the names in the last column are looked up here, by using a row's `winner` as the
 * key into `teams`. The trump chip is optional: rows that come from a match log name the suit
 * inside `bidText` and bring no `trump`.
 */
import { Chip } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import type { SummaryContent } from './summaryContent'
import './HandsList.css'

/** The hands of the match, one per line. The winning team's points have the colour of this team. */
export function HandsList({ hands, teams }: Pick<SummaryContent, 'hands' | 'teams'>) {
  // `data-team` stays undefined for a team that is not highlighted, so React omits the attribute
  // and a style that selects on it cannot match those points.
  const id = useTestId()
  return (
    <ol className="ms-hands" data-testid={id('ms-hands')}>
      {hands.map(({ number, bidText, trump, note, pointsA, pointsB, highlightedTeam, winner }) => (
        <li key={number} data-hand-n={number}>
          <span className="ms-hands__number">{number}</span>
          <span className="ms-hands__text">
            <b>
              {bidText}
              {trump && (
                <Chip className="ms-hands__trump" tone={trump.isRed ? 'danger' : 'gold'}>
                  {trump.text}
                </Chip>
              )}
            </b>
            <small>{note}</small>
          </span>
          <span className="ms-hands__score">
            <span data-team={highlightedTeam === 'A' ? 'A' : undefined}>{pointsA}</span> —{' '}
            <span data-team={highlightedTeam === 'B' ? 'B' : undefined}>{pointsB}</span>
          </span>
          <span className="ms-hands__winner" data-team={winner} title={`${teams[winner].name} won the hand`}>
            {teams[winner].shortName}
          </span>
        </li>
      ))}
    </ol>
  )
}
