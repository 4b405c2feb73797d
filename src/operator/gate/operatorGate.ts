import type { AuthSnapshot } from '../../accounts/session/authRecord'
import type { TesterStatus } from '../../economy/testers/useInternalTester'

export type OperatorPage = 'hub' | 'kpis' | 'closed-testing' | 'ads'

export type OperatorView =
  /** Only here may the page ask for figures and show them. */
  | { kind: 'tester' }
  | { kind: 'loading' | 'signed-out' | 'refused' | 'check-failed' }
  /** The session or the check takes too long; signing in anew may help. */
  | { kind: 'slow'; text: string }

export type OperatorStanding = {
  auth: Pick<AuthSnapshot, 'status' | 'user' | 'error'>
  tester: Pick<TesterStatus, 'status' | 'error'>
  /** The backend has refused the page's figures, whatever the check said before. */
  isRefused?: boolean
}

/** Hub and ads console have no screen of their own for what takes too long. */
const SLOW_SESSION: Readonly<Partial<Record<OperatorPage, OperatorView>>> = {
  hub: { kind: 'refused' },
  ads: { kind: 'signed-out' },
}
const SLOW_CHECK: Readonly<Partial<Record<OperatorPage, OperatorView>>> = {
  hub: { kind: 'check-failed' },
  ads: { kind: 'check-failed' },
}

/** Who sees what on the operators' pages. */
export function operatorGate(page: OperatorPage, { auth, tester, isRefused }: OperatorStanding): OperatorView {
  if (auth.status === 'loading') return { kind: 'loading' }
  if (auth.status === 'timeout' || auth.status === 'error')
    return SLOW_SESSION[page] ?? { kind: 'slow', text: auth.error ?? 'Sign-in check timed out.' }
  if (auth.status !== 'authenticated' || !auth.user) return { kind: page === 'hub' ? 'refused' : 'signed-out' }

  switch (tester.status) {
    case 'idle':
    case 'checking':
      return { kind: 'loading' }
    case 'timeout':
      return SLOW_CHECK[page] ?? { kind: 'slow', text: tester.error ?? "Server didn't respond in time." }
    case 'error':
      return { kind: 'check-failed' }
    case 'not_tester':
      return { kind: 'refused' }
    case 'tester':
      return { kind: isRefused ? 'refused' : 'tester' }
  }
}
