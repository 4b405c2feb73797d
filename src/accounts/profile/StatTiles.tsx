/*
 * Lays out label, value and note of each statistic as a description list; the texts come
 * ready-made from the caller, such as `careerTiles`.
 */
import { Tile, TileGrid } from '../../shell/controls/TileGrid'
import './StatTiles.css'

export type StatTile = {
  /**
   * Also serves as the React key, so it must be unique among the tiles.
   */
  readonly label: string
  readonly value: string
  readonly note: string
  readonly isHighlighted?: boolean
}

type StatTilesProps = { tiles: readonly StatTile[]; columns?: number; testId?: string }

/** The player's match statistics, each with a short explanation. */
export const StatTiles = ({ tiles, columns, testId }: StatTilesProps) => (
  <TileGrid as="dl" className="figure-tiles" columns={columns} data-testid={testId}>
    {tiles.map(({ label, value, note, isHighlighted }) => (
      <Tile key={label} as="div" data-first={isHighlighted}>
        <dt>{label}</dt>
        <dd className="v-heading">{value}</dd>
        <dd>{note}</dd>
      </Tile>
    ))}
  </TileGrid>
)
