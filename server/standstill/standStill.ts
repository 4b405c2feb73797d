// Started by the test in this folder.
import { endAtStandstill } from './endAtStandstill'

endAtStandstill('.', 2)
const blocks = process.argv[2] === 'for ever' ? Number.POSITIVE_INFINITY : 3
for (let n = 0; n < blocks; n += 1) {
  const from = performance.now()
  while (performance.now() - from < 900);
  if (blocks === 3) await new Promise((resolve) => setTimeout(resolve, 300))
}
