import { useIdentity } from '../../accounts/session/playerIdentity'
import { useAuth } from '../../accounts/session/useAuth'
import { useInternalTester } from '../../economy/testers/useInternalTester'
import type { CallState } from '../../shell/backend/useBackendCall'
import { type OperatorPage, type OperatorView, operatorGate } from './operatorGate'

export type Operator = {
  /** User id of the tester, who may load data; `null` for everybody else. */
  testerId: string | null
  /** Returns the view of a page, based on the state of its data request. */
  viewOf(page: OperatorPage, dataRequest?: CallState<unknown>): OperatorView
  checkAgain(): void
  signOut(): Promise<void>
}

export function useOperator(): Operator {
  const auth = useAuth()
  const userId = auth.user?.id ?? null
  const tester = useInternalTester(useIdentity())
  return {
    testerId: operatorGate('hub', { auth, tester }).kind === 'tester' ? userId : null,
    viewOf: (page, dataRequest) => operatorGate(page, { auth, tester, isDenied: isAccessError(dataRequest) }),
    checkAgain: tester.retry,
    signOut: auth.signOut,
  }
}

/** Only error code 42501 means that the user is not a tester. An expired session has another code. */
const isAccessError = (dataRequest?: CallState<unknown>) =>
  dataRequest?.kind === 'failed' && dataRequest.error.code === '42501'
