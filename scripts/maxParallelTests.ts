import { readFileSync } from 'node:fs'
import { availableParallelism, totalmem } from 'node:os'

/**
 * The files in which Linux stores how much processor time a container may use in which period, both in microseconds.
 * Older versions have a file for each of the two numbers.
 */
const PROCESSOR_LIMIT_FILES = [['cpu.max'], ['cpu/cpu.cfs_quota_us', 'cpu/cpu.cfs_period_us']]

/** Returns how many processors a container may use. Node 20 only knows how many its machine has. */
function processorLimit(): number {
  for (const files of PROCESSOR_LIMIT_FILES) {
    try {
      const texts = files.map((file) => readFileSync(`/sys/fs/cgroup/${file}`, 'utf8'))
      const [quota, period] = texts.join(' ').split(/\s+/).map(Number)
      // Without a limit, the quota is "max" or -1.
      return quota > 0 ? quota / period : Infinity
    } catch {
      // This system stores the limit in other files, or has no such limits.
    }
  }
  return Infinity
}

/** Memory in bytes for the build, the type checker and the servers, which run at the same time as the tests. */
const MEMORY_BESIDE_TESTS = 2e9
/** Memory in bytes for one process with unit tests and one browser. */
const MEMORY_PER_TEST = 1e9

/** Returns how many unit tests can run at the same time, together with as many browser tests. */
export function maxParallelTests(): number {
  const memory = Math.min(totalmem(), process.constrainedMemory() || Infinity)
  const memoryLimit = (memory - MEMORY_BESIDE_TESTS) / MEMORY_PER_TEST
  return Math.max(2, Math.floor(Math.min(availableParallelism(), processorLimit(), memoryLimit)))
}
