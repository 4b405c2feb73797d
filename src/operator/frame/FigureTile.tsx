import type { ReactNode } from 'react'
import '../../shell/controls/controls.css'
import './FigureTile.css'

export type FigureGridLook = {
  label: string
  columns: 2 | 3 | 4
  /** True for larger tiles, which show the most important numbers of a page. */
  isLeading?: boolean
  testId?: string
}
type FigureGridProps = FigureGridLook & { children: ReactNode }

/** A table for screen readers, displayed as tiles. */
export const FigureGrid = ({ label, columns, isLeading, testId, children }: FigureGridProps) => (
  <table
    className="figure-grid"
    aria-label={label}
    data-columns={columns}
    data-leading={isLeading}
    data-testid={testId}
  >
    <tbody>{children}</tbody>
  </table>
)

type FigureTileProps = {
  testId: string
  label: string
  figure: string
  figureTestId?: string
  /** The final value, which screen readers read while the visible number is still animated. */
  spokenFigure?: string
  isLoading?: boolean
  look?: 'roadmap' | 'warning'
  sub?: ReactNode
  /** Decoration below the number. */
  children?: ReactNode
}

export const FigureTile = (props: FigureTileProps) => {
  const { testId, label, figure, figureTestId, spokenFigure, isLoading, look, sub, children } = props
  return (
    <tr className="v-card console-panel figure-tile" data-look={look} data-testid={testId}>
      <th className="v-line" scope="row">
        {label}
      </th>
      <td aria-label={spokenFigure}>
        <span className="figure-value" data-loading={isLoading || undefined} data-testid={figureTestId}>
          {figure}
        </span>
        {children}
      </td>
      {sub && <td className="figure-sub">{sub}</td>}
    </tr>
  )
}
