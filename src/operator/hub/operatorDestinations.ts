/**
 * Lists the consoles that an operator can open, as plain data: a route, the texts that describe
 * the console, and an id for each entry.
 */
type OperatorDestination = { id: string; to: string; eyebrow: string; title: string; description: string }

/**
 * The ids are not the page names of the gate: the ads console is `ads-ops` here but `ads` in
 * `OperatorPage`, so an id can't be handed to `operatorGate` unchanged.
 */
export const OPERATOR_DESTINATIONS: readonly OperatorDestination[] = [
  {
    id: 'kpis',
    to: '/founder/kpis',
    eyebrow: 'Phase M-2 · M-3',
    title: 'KPI Dashboard',
    description:
      'Real-time revenue, engagement, quality, and retention. Six tabs: Overview · Engagement · Retention · Monetization · Quality · Acquisition.',
  },
  {
    id: 'closed-testing',
    to: '/founder/closed-testing',
    eyebrow: 'Phase M-3 sibling',
    title: 'Closed-Testing Cohort',
    description:
      'In-app activity of linked testers: who was here in the last 24 hours, who has fallen silent, and who played on which day.',
  },
  {
    id: 'ads-ops',
    to: '/founder/ads-ops',
    eyebrow: 'Phase Ads-3 ops',
    title: 'Ads Operator Console',
    description:
      'Instant kill switch (global + per-placement), holdout cohort percentage, and last-24h funnel pivot (impression → tap → reward) by placement. Operator changes are audited.',
  },
]
