import type { ReactNode } from 'react'
import type { CallState } from '../../shell/backend/useBackendCall'
import { Banner } from '../../shell/controls/Banner'
import { Panel } from '../../shell/controls/Panel'
import { FailedState } from '../../shell/controls/states'
import './LiveList.css'

type LiveListProps<T> = {
  /** Short code of the page in test ids, such as "lb" for the leaderboards. */
  code: string
  title: string
  call: CallState<readonly T[]> & { reload(): void }
  children: (row: T) => ReactNode
}

/**
 * A list from the backend, shown above the feature cards of a page. The list is hidden while it is empty. After an
 * error, a Retry button is shown instead.
 */
export function LiveList<T>({ code, title, call, children }: LiveListProps<T>) {
  if (call.kind === 'failed')
    return (
      <Panel className="k29-live">
        <FailedState text={call.text} onRetry={call.reload} testId={`kestani29-${code}-failed`} />
      </Panel>
    )
  if (call.kind !== 'ready' || call.value.length === 0) return null
  return (
    <Panel className="k29-live" data-testid={`kestani29-${code}-live`}>
      <Banner level={3}>{title}</Banner>
      <ol>{call.value.map(children)}</ol>
    </Panel>
  )
}
