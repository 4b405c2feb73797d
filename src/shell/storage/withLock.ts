/** Runs `work` while no other tab runs anything under the same name. */
export async function withLock(name: string, work: () => Promise<void>): Promise<void> {
  // Browsers support locks only on pages with HTTPS.
  const locks: LockManager | null | undefined = navigator.locks
  await (locks ? locks.request(name, work) : work())
}
