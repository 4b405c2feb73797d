import type { Plugin } from 'vite'

const LOOKBEHIND = /\(\?<[=!]/

/**
 * Rejects regular expressions with lookbehind, also in packages. On iPhones before iOS 16.4, a chunk with a lookbehind
 * does not run at all. The type check does not notice lookbehinds.
 */
export const rejectLookbehind = (): Plugin => ({
  name: 'reject-lookbehind',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'chunk' || !LOOKBEHIND.test(file.code)) continue
      const module = Object.keys(file.modules).find((id) => LOOKBEHIND.test(file.modules[id].code ?? ''))
      this.error(
        `${module ?? file.fileName} contains a lookbehind "(?<…)", which iPhones before iOS 16.4 do not support.`,
      )
    }
  },
})
