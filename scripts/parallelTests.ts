import { readFileSync } from 'node:fs'
import { availableParallelism, totalmem } from 'node:os'

/** Returns how many processors a container may use. Node sees all processors of its machine. */
function processorLimit(): number {
  // Older systems have two files instead of one.
  for (const files of [['cpu.max'], ['cpu/cpu.cfs_quota_us', 'cpu/cpu.cfs_period_us']]) {
    try {
      const texts = files.map((file) => readFileSync(`/sys/fs/cgroup/${file}`, 'utf8'))
      const [quota, period] = texts.join(' ').split(/\s+/).map(Number)
      // Without a limit, the quota is "max" or -1.
      return quota > 0 ? quota / period : Infinity
    } catch {
      // The files do not exist.
    }
  }
  return Infinity
}

/** Memory for the build, the type checker and the servers, which run beside the tests. */
const MEMORY_FOR_OTHERS = 2e9

/** The number of unit tests and of browsers that can run at the same time. One of each needs up to a gigabyte. */
export function parallelTests(): number {
  const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
  const limits = [availableParallelism(), processorLimit(), (memory - MEMORY_FOR_OTHERS) / 1e9]
  return Math.max(2, Math.floor(Math.min(...limits)))
}
