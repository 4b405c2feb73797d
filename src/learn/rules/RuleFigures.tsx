/*
 * Draws the figures of the rule chapters from values passed in as props: a row of ranks, a grid of
 * card points and a table of penalties. Nothing is sorted or calculated here, so the caller's
 * order is the order on screen.
 */
import { Fragment } from 'react'
import type { Rank } from '../../engine/rules/cards'
import '../../shell/controls/layout.css'
import { RankCard } from './RankCard'
import './RuleParts.css'

/** Ranks that are drawn in red, so that neighbouring cards look different. */
const RED_RANKS: readonly Rank[] = ['A', 'Q', '7']

const isRed = (rank: Rank) => RED_RANKS.includes(rank)

/** Shows the ranks as small playing cards, strongest first. */
export const RankRow = ({ ranks }: { ranks: readonly Rank[] }) => (
  <div className="rule-ranks">
    {ranks.map((rank, index) => (
      <Fragment key={rank}>
        {index > 0 && <i aria-hidden="true">›</i>}
        <RankCard rank={rank} red={isRed(rank)} />
      </Fragment>
    ))}
  </div>
)

/**
 * `points` must cover every rank, but only those in `ranks` are shown.
 */
type PointsGridProps = { ranks: readonly Rank[]; points: Readonly<Record<Rank, number>> }

export const PointsGrid = ({ ranks, points }: PointsGridProps) => (
  <div className="rule-figures">
    {ranks.map((rank) => (
      <span key={rank} className="v-row">
        {rank} = {points[rank]}
      </span>
    ))}
  </div>
)

type PenaltyTableProps = {
  /**
   * The headings follow the order of the cells below and also serve as React keys, so the three
   * texts must differ.
   */
  heads: readonly [bracket: string, failed: string, made: string]
  /**
   * Losses are passed as positive numbers, because the table puts the minus sign in front. Each
   * `label` is a key and must be unique.
   */
  brackets: readonly { readonly label: string; readonly failed: number; readonly made: number }[]
}

/** The losing team's penalty for each range of bids. */
export const PenaltyTable = ({ heads, brackets }: PenaltyTableProps) => (
  <table className="rule-penalties">
    <thead>
      <tr>
        {heads.map((head) => (
          <th key={head}>{head}</th>
        ))}
      </tr>
    </thead>
    <tbody>
      {brackets.map(({ label, failed, made }) => (
        <tr key={label}>
          <td>{label}</td>
          <td>−{failed}</td>
          <td>−{made}</td>
        </tr>
      ))}
    </tbody>
  </table>
)
