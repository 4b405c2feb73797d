import type { ComponentProps, ReactNode } from 'react'
import './layout.css'

type StatListProps = ComponentProps<'dl'> & {
  stats: readonly { label: string; value: ReactNode; testId?: string }[]
}

/** A row of numbers, each with a label. */
export const StatList = ({ stats, className, ...rest }: StatListProps) => (
  <dl {...rest} className={className ? `v-figures ${className}` : 'v-figures'}>
    {stats.map(({ label, value, testId }) => (
      <div key={label} className="v-row">
        <dt>{label}</dt>
        <dd data-testid={testId}>{value}</dd>
      </div>
    ))}
  </dl>
)
