import type { ReactNode } from 'react'
import '../../shell/controls/controls.css'
import './FigureTile.css'

export type FigureGridLook = {
  label: string
  columns: 2 | 3 | 4
  /** The figures that a page is opened for, with the room they deserve. */
  isLeading?: boolean
  testId?: string
}
type FigureGridProps = FigureGridLook & { children: ReactNode }

/** A table for whoever listens; the eye sees tiles. */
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
  /** What is read out where the figure itself is still moving. */
  spokenFigure?: string
  isLoading?: boolean
  look?: 'roadmap' | 'warning'
  sub?: ReactNode
  /** An ornament below the figure. */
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
