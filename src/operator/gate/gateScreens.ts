/*
 * Holds the wording, test ids and actions of the cards that stand in for an operator page. The
 * table at the end is indexed by page and then by the kind of view that `operatorGate` returns.
 * The two dashboards get their screens from one builder, while the hub and the ads console spell
 * out their own. An action is plain data here, and the component that renders the screen decides
 * what it does.
 */
import type { OperatorPage, OperatorView } from './operatorGate'

type GateAction =
  | { kind: 'link'; to: string; label: string; testId?: string }
  | { kind: 'check-again' }
  | { kind: 'sign-out'; to: string; testId: string }

/**
 * An absent `title` drops the heading, and an absent `action` leaves the card without a button.
 */
export type GateScreen = { testId: string; title?: string; text: string; action?: GateAction }
/**
 * `tester` is excluded because that view shows the page itself. A new kind of view must be added
 * to the dashboard builder before the code compiles.
 */
type GateScreens = Record<Exclude<OperatorView['kind'], 'tester'>, GateScreen>

/**
 * Has no test id, so each page adds its own when it spreads this object. `as const` keeps `kind`
 * as the literal `'check-again'`; widened to `string`, it would no longer fit `GateAction`.
 */
const CHECK_FAILED = {
  title: 'The check failed',
  text: 'We could not find out whether this account belongs to the team.',
  action: { kind: 'check-again' },
} as const

const accessError = (pageName: string) =>
  `${pageName} is reserved for the Velmora 304 internal QA team. If you believe you should have access, contact support and we will check the allow-list.`

/**
 * Builds the full set of screens for one dashboard. With the prefix `founder-kpis` and the path
 * `/founder/kpis`, the sign-in link is `/signin?next=/founder/kpis` and the loading card has the
 * test id `founder-kpis-loading-state`.
 */
function monitorScreens(prefix: string, path: string, name: string): GateScreens {
  const signIn = `/signin?next=${path}`
  // Shared by `refused` and `check-failed`, so this id alone doesn't tell the two screens apart;
  // their titles and actions do.
  const restrictedTestId = `${prefix}-restricted`
  return {
    loading: {
      testId: `${prefix}-loading-state`,
      title: 'Authorising…',
      text: 'One moment while we verify your operator entitlement.',
    },
    'signed-out': {
      testId: `${prefix}-signin-required`,
      title: 'Operator sign-in required',
      text: `The ${name} dashboard is restricted to internal QA accounts. Sign in to continue.`,
      action: { kind: 'link', to: signIn, label: 'Sign in', testId: `${prefix}-signin-cta` },
    },
    slow: {
      testId: `${prefix}-auth-timeout`,
      title: 'Taking longer than expected',
      text: 'Sign out and back in to clear the cached session.',
      action: { kind: 'sign-out', to: signIn, testId: `${prefix}-auth-timeout-signout` },
    },
    refused: {
      testId: restrictedTestId,
      title: 'Restricted — operator only',
      text: accessError('This dashboard'),
      action: { kind: 'link', to: '/lobby', label: 'Back to lobby', testId: `${restrictedTestId}-cta` },
    },
    'check-failed': { testId: restrictedTestId, ...CHECK_FAILED },
  }
}

/**
 * A separate constant, so that the `check-failed` screen of the hub can reuse its test id.
 */
const HUB_DENIED: GateScreen = {
  testId: 'founder-hub-restricted',
  title: 'Restricted — operator only',
  text: accessError('The Founder Hub'),
  action: { kind: 'link', to: '/lobby', label: 'Back to lobby', testId: 'founder-hub-restricted-cta' },
}
const ADS_DENIED: GateScreen = {
  testId: 'fa-restricted',
  title: 'Restricted',
  text: 'This surface is reserved for internal-tester accounts. If you should have access, contact the founder.',
  action: { kind: 'link', to: '/founder', label: 'Back to Founder Hub' },
}

/**
 * The hub has no `signed-out` or `slow` screen and the ads console has no `slow` screen, because
 * `operatorGate` maps those situations to other kinds for these pages. If that mapping changes,
 * the matching screen must be added here, or the gate card renders nothing.
 */
export const GATE_SCREENS: Readonly<Record<OperatorPage, Partial<GateScreens>>> = {
  kpis: monitorScreens('founder-kpis', '/founder/kpis', 'Founder KPI'),
  'closed-testing': monitorScreens('founder-closed-testing', '/founder/closed-testing', 'Closed-Testing cohort'),
  hub: {
    loading: {
      testId: 'founder-hub-loading',
      title: 'Authorising…',
      text: 'Checking your operator entitlement.',
    },
    refused: HUB_DENIED,
    'check-failed': { testId: HUB_DENIED.testId, ...CHECK_FAILED },
  },
  ads: {
    loading: { testId: 'fa-loading', text: 'Loading…' },
    'signed-out': {
      testId: 'fa-signin-required',
      title: 'Sign in required',
      text: 'The Ads Operator Console is gated to internal testers.',
      action: { kind: 'link', to: '/signin', label: 'Sign in' },
    },
    refused: ADS_DENIED,
    'check-failed': { testId: ADS_DENIED.testId, ...CHECK_FAILED },
  },
}
