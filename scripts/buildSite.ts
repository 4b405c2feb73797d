// Builds the pages for a web server (npm run build) or for the phone app (npm run build:app).
import { parseArgs } from 'node:util'
import { exitWithReason, StartupError } from '../server/startupError'
import { buildPages } from './buildPages'

function readOptions() {
  try {
    const options = { mode: { type: 'string' }, outDir: { type: 'string' }, sourcemap: { type: 'boolean' } } as const
    return parseArgs({ options }).values
  } catch {
    return exitWithReason(new StartupError('The options of this command are --mode, --outDir and --sourcemap.'))
  }
}

const { mode, outDir = 'dist', sourcemap } = readOptions()
await buildPages(outDir, { mode, build: { sourcemap } })
