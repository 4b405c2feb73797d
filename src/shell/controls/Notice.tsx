import type { ComponentProps, ReactNode } from 'react'
import './controls.css'

type NoticeProps = ComponentProps<'div'> & {
  tone?: 'danger'
  /** What the player can do about it. */
  action?: ReactNode
}

/** A line across a page that still works: what is amiss or worth knowing, and the way on. */
export const Notice = ({ tone, action, children, ...rest }: NoticeProps) => (
  <div {...rest} className="v-notice" role={tone && 'alert'} data-tone={tone}>
    <span>{children}</span>
    {action}
  </div>
)
