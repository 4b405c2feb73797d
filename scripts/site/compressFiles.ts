import { writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip, type InputType } from 'node:zlib'
import type { Plugin } from 'vite'

/** The mode of `npm run build:app`. */
const PHONE_APP_MODE = 'phone-app'

/**
 * Compresses text files during the build, which makes them 10 % smaller than fast compression on the server. Browsers
 * accept Brotli over https only, so there is a gzip version, too. The phone app contains no compressed files: Android
 * treats `index.js` and `index.js.gz` as the same file, and cannot build the app.
 */
export function compressFiles(): Plugin {
  return {
    name: 'packed-files',
    apply: (_config, { command, mode }) => command === 'build' && mode !== PHONE_APP_MODE,
    async writeBundle({ dir = '' }, bundle) {
      const pack = async (name: string) => {
        const file = bundle[name]
        const content = file?.type === 'chunk' ? file.code : file?.source
        if (!content) return
        await writeFile(join(dir, `${name}.br`), await promisify(brotliCompress)(content))
        await writeFile(join(dir, `${name}.gz`), await promisify<InputType, Buffer>(gzip)(content))
      }
      await Promise.all(
        Object.keys(bundle)
          .filter((name) => /\.(js|css|html|svg)$/.test(name))
          .map(pack),
      )
    },
  }
}
