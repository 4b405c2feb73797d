import type { SummaryHand } from './summaryContent'

/** One line for each hand. The larger side wears its team's colour. */
export function HandsList({ hands }: { hands: readonly SummaryHand[] }) {
  return (
    <ol className="ms-hands" data-testid="ms-hands">
      {hands.map(({ number, bidText, note, a, b, winner }) => (
        <li key={number}>
          <span className="ms-hands__number">{number}</span>
          <span className="ms-hands__text">
            <b>{bidText}</b>
            <small>{note}</small>
          </span>
          <span className="ms-hands__score">
            <span data-team={a > b ? 'A' : undefined}>{a}</span> — <span data-team={b > a ? 'B' : undefined}>{b}</span>
          </span>
          <span className="ms-hands__winner" data-team={winner} title={`Team ${winner} won the hand`}>
            {winner}
          </span>
        </li>
      ))}
    </ol>
  )
}
