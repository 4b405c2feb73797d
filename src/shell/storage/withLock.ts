/**
 * Runs `work` while no other tab runs anything under the same name. Some browsers have no locks, or refuse them: they
 * exist only on pages with HTTPS, and not where the player blocks cookies. `work` then runs without one.
 */
export async function withLock(name: string, work: () => Promise<void>): Promise<void> {
  let running: Promise<void> | undefined
  const runOnce = () => (running ??= Promise.resolve().then(work))
  try {
    await navigator.locks.request(name, runOnce)
  } catch {
    // Also reached if the work itself has failed. The same promise then tells the caller.
    await runOnce()
  }
}
