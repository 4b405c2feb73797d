/*
 * Shows the MVP in a card next to a table of all players. The statistics arrive ready-made in the
 * summary content; this code only formats the points and colours the rows by team. Without an MVP
 * the table is left out too.
 */
import { TEAM_OF_SEAT } from '../../engine/rules/seats'
import { Card } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import { formatCount } from '../../shell/texts/numberTexts'
import { SummaryAvatar } from './SummaryAvatar'
import type { SummaryContent, SummaryPlayer } from './summaryContent'
import './MvpSection.css'

/** The best player, and the statistics of all players. */
export function MvpSection({ mvp, players }: Pick<SummaryContent, 'mvp' | 'players'>) {
  // Called before the early return, because React needs the same hooks at every render.
  const id = useTestId()
  if (!mvp) return null
  // `before`, `highlight` and `after` form one sentence whose middle is bold. No spaces are added
  // between them, so the parts bring their own: "Made ", "2 of 3", " bids."
  return (
    <div className="ms-section ms-mvp">
      <h2 className="ms-banner">Most Valuable Player</h2>
      <div className="ms-mvp__columns">
        <Card className="ms-mvp__card" data-testid={id('ms-mvp')}>
          <span className="ms-mvp__badge">MVP</span>
          <SummaryAvatar seat={mvp.seat} name={mvp.avatarName} />
          <div>
            <h3>{mvp.name}</h3>
            <p className="ms-mvp__tag">{mvp.tag}</p>
          </div>
          <p className="ms-mvp__text">
            {mvp.before}
            <b>{mvp.highlight}</b>
            {mvp.after}
          </p>
          <p className="ms-mvp__total">
            <b>{formatCount(mvp.total)}</b>
            <span>{mvp.totalLabel}</span>
          </p>
        </Card>
        {players.length > 0 && <PlayersTable players={players} />}
      </div>
    </div>
  )
}

/**
 * Keeps the order of `players`, which a summary built from a log has sorted by points, highest
 * first.
 */
function PlayersTable({ players }: { players: readonly SummaryPlayer[] }) {
  return (
    <table className="ms-players" data-testid="ms-players">
      <thead>
        <tr>
          <th scope="col">Player</th>
          <th scope="col">Points</th>
          <th scope="col">Tricks</th>
          <th scope="col">Bids made</th>
        </tr>
      </thead>
      <tbody>
        {players.map(({ seat, name, points, tricks, bids }) => (
          <tr key={seat} data-team={TEAM_OF_SEAT[seat]}>
            <th scope="row">{name}</th>
            <td>{formatCount(points)}</td>
            <td>{tricks}</td>
            <td>{bids}</td>
          </tr>
        ))}
      </tbody>
    </table>
  )
}
