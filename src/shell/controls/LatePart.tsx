import { type ComponentType, useEffect } from 'react'
import { afterFrame } from '../hooks/afterFrame'
import { Dialog } from './Dialog'
import { FailedState, LoadingState } from './states'
import { useLateCode } from './useLateCode'

export type LateCode<Props> = {
  load: () => Promise<ComponentType<Props>>
  /** Fetches it before it is drawn, so that it opens at once. */
  prepare: () => void
  here?: ComponentType<Props>
}

/** Names a piece of code that comes later. */
export function lateCode<Props>(fetch: () => Promise<ComponentType<Props>>): LateCode<Props> {
  /** One fetch for all who ask: a second one would not wait for the part's styles. */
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

/** Fetches what a tap may open, as soon as the page itself is on the screen. Give it the same list each time. */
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
 * A part of a page that opens later, with code of its own: the page itself is there sooner.
 *
 *   const STAGE = lateCode(() => import('../tutorial/Stage').then((m) => m.Stage))
 *   <LatePart code={STAGE} props={{ onFinish }} />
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
 * A dialog with code of its own. The page below it stays as it is, whatever becomes of the code: a match may run there.
 * `onDismiss` calls the dialog off while it is on its way.
 */
export function LateDialog<Props extends object>(props: LatePartProps<Props> & { onDismiss?: () => void }) {
  const { code, onDismiss } = props
  const { code: late, tryAgain } = useLateCode(code.load, { here: code.here, keepsPage: true })
  if (late.kind === 'ready') return <late.part {...props.props} />
  return <WaitingDialog hasFailed={late.kind === 'failed'} onRetry={tryAgain} onDismiss={onDismiss} />
}

/** What nobody asked for: nothing stands in its place until it has come, or when it does not. */
export function LateExtra<Props extends object>({ code, props }: LatePartProps<Props>) {
  const { code: late } = useLateCode(code.load, { here: code.here, keepsPage: true })
  return late.kind === 'ready' ? <late.part {...props} /> : null
}

type WaitProps = { hasFailed: boolean; onRetry: () => void }

/** Answers a tap in place of what has not come yet. */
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
