import type { ReactNode } from 'react'

/** A label with a read-only value. */
export const KeyValueRow = (props: { label: ReactNode; value: ReactNode; testId?: string }) => (
  <div className="sp-kv-row" data-testid={props.testId ?? 'settings-kv-row'}>
    <span>{props.label}</span>
    <b>{props.value}</b>
  </div>
)
