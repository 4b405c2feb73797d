import type { Plugin } from 'vite'

/**
 * Rejects regular expressions with lookbehind, also in packages. Below iOS 16.4, they stop the whole chunk with an error,
 * which the type check does not notice.
 */
export const rejectLookbehind = (): Plugin => ({
  name: 'reject-lookbehind',
  apply: 'build',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'chunk' || !/\(\?<[=!]/.test(file.code)) continue
      const module = Object.keys(file.modules).find((id) => /\(\?<[=!]/.test(file.modules[id].code ?? ''))
      this.error(
        `${module ?? file.fileName} contains a lookbehind "(?<…)", which iPhones before iOS 16.4 do not support.`,
      )
    }
  },
})
