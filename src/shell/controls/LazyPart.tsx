import { hasRunningMatch } from '../hooks/runningMatch'
import { Dialog } from './Dialog'
import type { LazyComponent } from './lazyComponent'
import { SlowLoading } from './SlowLoading'
import { FailedState, LoadingState } from './states'
import { type LazyComponentState, useLazyComponent } from './useLazyComponent'

type LazyPartProps<Props> = { code: LazyComponent<Props>; props: Props }

/**
 * Renders a component that is loaded on demand, with loading and error states.
 *
 *   const STAGE = lazyComponent(() => import('../tutorial/Stage').then((m) => m.Stage))
 *   <LazyPart code={STAGE} props={{ onFinish }} />
 */
export function LazyPart<Props extends object>({ code, props }: LazyPartProps<Props>) {
  const { state, retry } = useLazyComponent(code)
  return state.kind === 'ready' ? <state.component {...props} /> : <LoadingOrError state={state} onRetry={retry} />
}

/**
 * A dialog that is loaded on demand. `onDismiss` is called if the player closes the dialog while it is loading.
 */
export function LazyDialog<Props extends object>(props: LazyPartProps<Props> & { onDismiss?: () => void }) {
  const { code, onDismiss } = props
  const { state, retry } = useLazyComponent(code)
  if (state.kind === 'ready') return <state.component {...props.props} />
  return <WaitingDialog state={state} onRetry={retry} onDismiss={onDismiss} />
}

/**
 * Renders a component that is loaded on demand, and nothing while it is loading or after an error. For content that the
 * player has not requested.
 */
export function LazyExtra<Props extends object>({ code, props }: LazyPartProps<Props>) {
  const { state } = useLazyComponent(code)
  return state.kind === 'ready' ? <state.component {...props} /> : null
}

type LoadingOrErrorProps = { state: Exclude<LazyComponentState<never>, { kind: 'ready' }>; onRetry: () => void }

/** Shown instead of a dialog while its code is loading, and after a loading error. */
export function WaitingDialog({ onDismiss, ...loadingProps }: LoadingOrErrorProps & { onDismiss?: () => void }) {
  return (
    <Dialog label="Loading" onDismiss={onDismiss}>
      {/* The message is legible on a card only. The loading indicator is usually too short for one. */}
      <div className={loadingProps.state.kind === 'failed' ? 'v-sheet' : undefined}>
        <LoadingOrError {...loadingProps} />
      </div>
    </Dialog>
  )
}

function LoadingOrError({ state, onRetry }: LoadingOrErrorProps) {
  if (state.kind === 'loading')
    return (
      <LoadingState>
        <SlowLoading />
      </LoadingState>
    )
  // A reload would end or interrupt the match.
  if (state.needsReload && hasRunningMatch())
    return <FailedState text="This part did not arrive. You can open it after the match." />
  if (state.needsReload)
    return (
      <FailedState
        text="This part did not arrive. The game may have been updated in the meantime."
        onRetry={() => window.location.reload()}
        retryLabel="Load the page again"
      />
    )
  return (
    <FailedState
      text="This part did not arrive. The connection may have been lost for a moment."
      onRetry={onRetry}
      retryLabel="Try again"
    />
  )
}
