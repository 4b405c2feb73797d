// A process that blocks its main thread, for the test of the watchdog.
import { startWatchdog } from './watchdog'

startWatchdog('.', 2)
const blockCount = process.argv[2] === 'for ever' ? Number.POSITIVE_INFINITY : 3
for (let blockIndex = 0; blockIndex < blockCount; blockIndex += 1) {
  const from = performance.now()
  while (performance.now() - from < 900);
  if (blockCount === 3) await new Promise((resolve) => setTimeout(resolve, 300))
}
