import type { ComponentProps, ReactNode } from 'react'
import './layout.css'

type StatListProps = ComponentProps<'dl'> & {
  figures: readonly { label: string; value: ReactNode; testId?: string }[]
}

/** A row of numbers, each with a label. */
export const StatList = ({ figures, className, ...rest }: StatListProps) => (
  <dl {...rest} className={className ? `v-figures ${className}` : 'v-figures'}>
    {figures.map(({ label, value, testId }) => (
      <div key={label} className="v-row">
        <dt>{label}</dt>
        <dd data-testid={testId}>{value}</dd>
      </div>
    ))}
  </dl>
)
