import type { ReactNode } from 'react'

/** A fact to read. */
export const KeyValueRow = (props: { label: ReactNode; value: ReactNode; testId?: string }) => (
  <div className="sp-kv-row" data-testid={props.testId ?? 'settings-kv-row'}>
    <span>{props.label}</span>
    <b>{props.value}</b>
  </div>
)
