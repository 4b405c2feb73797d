import type { CDPSession } from '@playwright/test'

/** From now on `pageWorkMs` counts, by the clock of the page's own thread: other programs on this machine add nothing. */
export const countPageWork = (devtools: CDPSession) =>
  devtools.send('Performance.enable', { timeDomain: 'threadTicks' })

export async function pageWorkMs(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0)
}
