import type { ReactNode } from 'react'

/** Warning above actions that cannot be undone. */
export const DangerNote = (props: { children: ReactNode; testId?: string }) => (
  <p className="sp-danger-note" role="note" data-testid={props.testId ?? 'settings-danger-note'}>
    {props.children}
  </p>
)
