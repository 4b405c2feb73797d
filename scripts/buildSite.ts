// Builds the pages for a web server (npm run build) or for the phone app (npm run build:app).
import { parseArgs } from 'node:util'
import { buildPages } from './buildPages'

const { mode, outDir = 'dist' } = parseArgs({
  options: { mode: { type: 'string' }, outDir: { type: 'string' } },
}).values
await buildPages(outDir, { mode })
