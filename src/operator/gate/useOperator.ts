import { useAuth } from '../../accounts/session/useAuth'
import { useWhoPlays } from '../../accounts/session/whoPlays'
import { useInternalTester } from '../../economy/testers/useInternalTester'
import type { CallState } from '../../shell/backend/useBackendCall'
import { type OperatorPage, type OperatorView, operatorGate } from './operatorGate'

export type Operator = {
  /** Who may ask for figures; null for everybody who is no tester. */
  testerId: string | null
  /** What the page shows, given what became of its figures. */
  viewOf(page: OperatorPage, figures?: CallState<unknown>): OperatorView
  checkAgain(): void
  signOut(): Promise<void>
}

export function useOperator(): Operator {
  const auth = useAuth()
  const userId = auth.user?.id ?? null
  const tester = useInternalTester(useWhoPlays())
  return {
    testerId: operatorGate('hub', { auth, tester }).kind === 'tester' ? userId : null,
    viewOf: (page, figures) => operatorGate(page, { auth, tester, isRefused: isRefusal(figures) }),
    checkAgain: tester.retry,
    signOut: auth.signOut,
  }
}

/** Only this code says that somebody is no tester; a session that ran out is another matter. */
const isRefusal = (figures?: CallState<unknown>) => figures?.kind === 'failed' && figures.error.code === '42501'
