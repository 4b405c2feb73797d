import type { ComponentType } from 'react'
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
  const code: LateCode<Props> = {
    async load() {
      code.here = await fetch()
      return code.here
    },
    prepare: () => void code.load().catch(() => {}),
  }
  return code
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
  if (late.kind === 'loading') return <LoadingState />
  if (late.kind === 'failed')
    return (
      <FailedState
        text="This part did not arrive. The connection may have been lost for a moment."
        onRetry={tryAgain}
        retryLabel="Try again"
      />
    )
  return <late.part {...props} />
}
