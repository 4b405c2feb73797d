import type { ComponentProps, ReactNode } from 'react'
import './controls.css'

type NoticeProps = ComponentProps<'div'> & {
  tone?: 'danger'
  /** A button or link with which the player can react. */
  action?: ReactNode
}

/** A one-line warning or hint on a page that otherwise works. */
export const Notice = ({ tone, action, children, ...rest }: NoticeProps) => (
  <div {...rest} className="v-notice" role={tone && 'alert'} data-tone={tone}>
    <span>{children}</span>
    {action}
  </div>
)
