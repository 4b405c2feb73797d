import type { AuthSnapshot } from '../../accounts/session/authRecord'
import type { TesterStatus } from '../../economy/testers/useInternalTester'

export type OperatorPage = 'hub' | 'kpis' | 'closed-testing' | 'ads'

export type OperatorView =
  /** The only state in which the page may load and show data. */
  | { kind: 'tester' }
  | { kind: 'loading' | 'signed-out' | 'refused' | 'check-failed' }
  /** The session or the access check timed out. Signing in again may help. */
  | { kind: 'slow'; text: string }

export type OperatorAccess = {
  auth: Pick<AuthSnapshot, 'status' | 'user' | 'error'>
  tester: Pick<TesterStatus, 'status' | 'error'>
  /**
   * True if the backend has denied access to the page's data. The page is then hidden, even if the access check
   * succeeded.
   */
  isDenied?: boolean
}

/** The views of these pages after a session timeout. All other pages show the view `slow`. */
const VIEWS_AFTER_SLOW_SESSION: Readonly<Partial<Record<OperatorPage, OperatorView>>> = {
  hub: { kind: 'refused' },
  ads: { kind: 'signed-out' },
}
const VIEWS_AFTER_SLOW_CHECK: Readonly<Partial<Record<OperatorPage, OperatorView>>> = {
  hub: { kind: 'check-failed' },
  ads: { kind: 'check-failed' },
}

/** Decides what an operator page shows to the current user. */
export function operatorGate(page: OperatorPage, { auth, tester, isDenied }: OperatorAccess): OperatorView {
  if (auth.status === 'loading') return { kind: 'loading' }
  if (auth.status === 'timeout' || auth.status === 'error')
    return VIEWS_AFTER_SLOW_SESSION[page] ?? { kind: 'slow', text: auth.error ?? 'Sign-in check timed out.' }
  if (auth.status !== 'authenticated' || !auth.user) return { kind: page === 'hub' ? 'refused' : 'signed-out' }

  switch (tester.status) {
    case 'idle':
    case 'checking':
      return { kind: 'loading' }
    case 'timeout':
      return VIEWS_AFTER_SLOW_CHECK[page] ?? { kind: 'slow', text: tester.error ?? "Server didn't respond in time." }
    case 'error':
      return { kind: 'check-failed' }
    case 'not_tester':
      return { kind: 'refused' }
    case 'tester':
      return { kind: isDenied ? 'refused' : 'tester' }
  }
}
