/**
 * Defines the tabs of the dashboard and the navigation between them by URL hash and keyboard. The
 * ids serve as hash values, and the order of the list is the order of the arrow keys.
 */
export const FOUNDER_KPI_TABS = [
  { id: 'overview', label: 'Overview' },
  { id: 'engagement', label: 'Engagement' },
  { id: 'retention', label: 'Retention' },
  { id: 'monetization', label: 'Monetization' },
  { id: 'quality', label: 'Quality' },
  { id: 'acquisition', label: 'Acquisition' },
] as const
export type KpiTabId = (typeof FOUNDER_KPI_TABS)[number]['id']

export const readKpiTabFromHash = (hash: string): KpiTabId =>
  FOUNDER_KPI_TABS.find(({ id }) => id === hash.replace(/^#/, '').trim())?.id ?? 'overview'

/**
 * May return an index just outside the list; -1 stands for the last tab.
 */
const NEXT_TAB_INDEX: Readonly<Record<string, (index: number) => number>> = {
  ArrowRight: (index) => index + 1,
  ArrowLeft: (index) => index - 1,
  Home: () => 0,
  End: () => -1,
}

/** Returns the tab that an arrow key selects, wrapping around at both ends; `undefined` for other keys. */
export function tabAfterKey(tab: KpiTabId, key: string): KpiTabId | undefined {
  const getNextIndex = NEXT_TAB_INDEX[key]
  if (!getNextIndex) return undefined
  const nextIndex = getNextIndex(FOUNDER_KPI_TABS.findIndex(({ id }) => id === tab))
  // After the last tab, 6 % 6 gives 0. Before the first, -1 % 6 stays -1, which `at` counts from
  // the end.
  return FOUNDER_KPI_TABS.at(nextIndex % FOUNDER_KPI_TABS.length)?.id
}
