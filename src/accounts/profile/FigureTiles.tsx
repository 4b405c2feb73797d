import './FigureTiles.css'

export type FigureTile = { readonly label: string; readonly value: string; readonly note: string }

type FigureTilesProps = { tiles: readonly FigureTile[]; columns?: number; testId?: string }

/** The player's matches in figures, each with a word on what it counts. */
export const FigureTiles = ({ tiles, columns = 2, testId }: FigureTilesProps) => (
  <dl
    className="figure-tiles"
    style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
    data-testid={testId}
  >
    {tiles.map(({ label, value, note }) => (
      <div key={label}>
        <dt>{label}</dt>
        <dd>{value}</dd>
        <dd className="figure-note">{note}</dd>
      </div>
    ))}
  </dl>
)
