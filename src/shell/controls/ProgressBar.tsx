import type { ComponentProps } from 'react'
import './ProgressBar.css'

type ProgressBarProps = Omit<ComponentProps<'span'>, 'children'> & {
  value: number
  max?: number
  /**
   * Accessible name. Without it the bar is hidden from screen readers, because the text next to it contains the
   * numbers.
   */
  label?: string
  fillTestId?: string
}

/** A progress bar. The page's own styles may set its size and its `--bar-…` properties. */
export function ProgressBar({ value, max = 100, label, className, fillTestId, ...rest }: ProgressBarProps) {
  const percent = max > 0 ? Math.min(100, Math.max(0, (value / max) * 100)) : 100
  const ariaAttributes = label
    ? ({
        role: 'progressbar',
        'aria-label': label,
        'aria-valuemin': 0,
        'aria-valuemax': max,
        'aria-valuenow': value,
      } as const)
    : ({ 'aria-hidden': true } as const)
  return (
    <span {...ariaAttributes} {...rest} className={className ? `v-progress ${className}` : 'v-progress'}>
      <i className="v-sheen" style={{ width: `${percent}%` }} data-testid={fillTestId} />
    </span>
  )
}
