import type { ReactNode } from 'react'

/** Stands above what cannot be undone. */
export const DangerNote = (props: { children: ReactNode; testId?: string }) => (
  <p className="sp-danger-note" role="note" data-testid={props.testId ?? 'settings-danger-note'}>
    {props.children}
  </p>
)
