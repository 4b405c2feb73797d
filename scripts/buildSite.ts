// Builds the pages for a web server (npm run build) or for the phone app (npm run build:app).
import { parseArgs } from 'node:util'
import { exitWithReason, StartupError } from '../server/startupError'
import { buildPages } from './buildPages'

function readOptions() {
  try {
    const options = { mode: { type: 'string' }, sourcemap: { type: 'boolean' } } as const
    return parseArgs({ options }).values
  } catch {
    return exitWithReason(new StartupError('The options of this command are --mode and --sourcemap.'))
  }
}

const { mode, sourcemap } = readOptions()
// A build deletes all files in its folder, so the folder is not an option.
await buildPages(mode === 'phone-app' ? 'dist-app' : 'dist', { mode, build: { sourcemap } })
