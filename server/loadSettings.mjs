// Plain JavaScript, because `npm start` needs it before it has started TypeScript.
import { accessSync, constants, existsSync } from 'node:fs'

const FILE = '.env.local'

/** Exits with a sentence if the file with the settings belongs to another user. Other errors would say that it is missing. */
export function ensureSettingsAreReadable() {
  try {
    if (existsSync(FILE)) accessSync(FILE, constants.R_OK)
  } catch {
    console.error(
      `You may not read the settings in ${FILE}, because the file belongs to another user. If it is yours, run \`sudo chown $(id -un) ${FILE}\` first.`,
    )
    process.exit(1)
  }
}

/** Loads the settings into the environment. */
export function loadSettings() {
  ensureSettingsAreReadable()
  if (existsSync(FILE)) process.loadEnvFile(FILE)
}
