import type { CDPSession } from '@playwright/test'

/**
 * Starts the counter that `pageWorkMs` reads. It counts the processor time of the page's main thread, so other programs
 * do not affect it.
 */
export const countPageWork = (devtools: CDPSession) =>
  devtools.send('Performance.enable', { timeDomain: 'threadTicks' })

export async function pageWorkMs(devtools: CDPSession): Promise<number> {
  const { metrics } = await devtools.send('Performance.getMetrics')
  return 1000 * (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0)
}
