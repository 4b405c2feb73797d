import { type ComponentType, useEffect } from 'react'
import { afterFrame } from '../hooks/afterFrame'
import { Dialog } from './Dialog'
import { FailedState, LoadingState } from './states'
import { useLateCode } from './useLateCode'

export type LateCode<Props> = {
  load: () => Promise<ComponentType<Props>>
  /** Preloads the component, so that it opens without a delay. */
  prepare: () => void
  here?: ComponentType<Props>
}

/** Declares a component that is loaded on demand. */
export function lateCode<Props>(fetch: () => Promise<ComponentType<Props>>): LateCode<Props> {
  /** All callers share one import, because a second one would not wait for the component's style sheets. */
  let coming: Promise<ComponentType<Props>> | undefined
  const code: LateCode<Props> = {
    load() {
      coming ??= fetch().then(
        (part) => {
          code.here = part
          return part
        },
        (error) => {
          coming = undefined
          throw error
        },
      )
      return coming
    },
    prepare: () => void code.load().catch(() => {}),
  }
  return code
}

/** Preloads components after the page has rendered. Pass the same array on every render. */
export function usePrepared(codes: readonly Pick<LateCode<never>, 'prepare'>[]): void {
  useEffect(
    () =>
      afterFrame(() => {
        for (const { prepare } of codes) prepare()
      }),
    [codes],
  )
}

type LatePartProps<Props> = { code: LateCode<Props>; props: Props }

/**
 * Renders a component that is loaded on demand, with loading and error states.
 *
 *   const STAGE = lazyComponent(() => import('../tutorial/Stage').then((m) => m.Stage))
 *   <LazyPart code={STAGE} props={{ onFinish }} />
 */
export function LatePart<Props extends object>({ code, props }: LatePartProps<Props>) {
  const { code: late, tryAgain } = useLateCode(code.load, { here: code.here })
  return late.kind === 'ready' ? (
    <late.part {...props} />
  ) : (
    <Wait hasFailed={late.kind === 'failed'} onRetry={tryAgain} />
  )
}

/**
 * A dialog that is loaded on demand. Unlike `LazyPart`, it never reloads the page after an error, because a match may
 * be running. `onDismiss` is called if the player closes the dialog while it is loading.
 */
export function LateDialog<Props extends object>(props: LatePartProps<Props> & { onDismiss?: () => void }) {
  const { code, onDismiss } = props
  const { code: late, tryAgain } = useLateCode(code.load, { here: code.here, keepsPage: true })
  if (late.kind === 'ready') return <late.part {...props.props} />
  return <WaitingDialog hasFailed={late.kind === 'failed'} onRetry={tryAgain} onDismiss={onDismiss} />
}

/**
 * Renders a component that is loaded on demand, and nothing while it is loading or after an error. For content that the
 * player has not requested.
 */
export function LateExtra<Props extends object>({ code, props }: LatePartProps<Props>) {
  const { code: late } = useLateCode(code.load, { here: code.here, keepsPage: true })
  return late.kind === 'ready' ? <late.part {...props} /> : null
}

type WaitProps = { hasFailed: boolean; onRetry: () => void }

/** Shown while a dialog is loading. */
export function WaitingDialog({ onDismiss, ...wait }: WaitProps & { onDismiss?: () => void }) {
  return (
    <Dialog label="Loading" onDismiss={onDismiss}>
      <Wait {...wait} />
    </Dialog>
  )
}

function Wait({ hasFailed, onRetry }: WaitProps) {
  if (!hasFailed) return <LoadingState />
  return (
    <FailedState
      text="This part did not arrive. The connection may have been lost for a moment."
      onRetry={onRetry}
      retryLabel="Try again"
    />
  )
}
