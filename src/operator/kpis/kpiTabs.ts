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

const STEPS: Readonly<Record<string, (at: number) => number>> = {
  ArrowRight: (at) => at + 1,
  ArrowLeft: (at) => at - 1,
  Home: () => 0,
  End: () => -1,
}

/** Returns the tab that an arrow key selects, wrapping around at both ends; `undefined` for other keys. */
export function tabAfterKey(tab: KpiTabId, key: string): KpiTabId | undefined {
  const step = STEPS[key]
  if (!step) return undefined
  const to = step(FOUNDER_KPI_TABS.findIndex(({ id }) => id === tab))
  return FOUNDER_KPI_TABS.at(to % FOUNDER_KPI_TABS.length)?.id
}
