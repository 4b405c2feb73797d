import type { ReactNode } from 'react'
import '../../shell/controls/controls.css'
import './StatTile.css'

export type StatGridLayout = {
  label: string
  columns: 2 | 3 | 4
  /** True for larger tiles, which show the most important numbers of a page. */
  isLeading?: boolean
  testId?: string
}
type StatGridProps = StatGridLayout & { children: ReactNode }

/** A group of tiles with one number each. For screen readers it is a table. */
export const StatGrid = ({ label, columns, isLeading, testId, children }: StatGridProps) => (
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

type StatTileProps = {
  testId: string
  label: string
  value: string
  valueTestId?: string
  /** The final value, which screen readers read while the visible number is still animated. */
  spokenValue?: string
  isLoading?: boolean
  layout?: 'roadmap' | 'warning'
  sub?: ReactNode
  /** Decoration below the number. */
  children?: ReactNode
}

export const StatTile = (props: StatTileProps) => {
  const { testId, label, value, valueTestId, spokenValue, isLoading, layout, sub, children } = props
  return (
    <tr className="v-card console-panel figure-tile" data-look={layout} data-testid={testId}>
      <th className="v-line" scope="row">
        {label}
      </th>
      <td aria-label={spokenValue}>
        <span className="figure-value" data-loading={isLoading || undefined} data-testid={valueTestId}>
          {value}
        </span>
        {children}
      </td>
      {sub && <td className="figure-sub">{sub}</td>}
    </tr>
  )
}
