import type { Plugin } from 'postcss'

const SHARE_OF_SCREEN = /(?<![\w.#-])-?(?:\d*\.)?\d+[sld]?v(?:w|h|min|max)\b/g

/**
 * On large screens pages grow as a whole (`--grown` in global.css). A browser then makes shares of the screen
 * grow, too: `100vh` would reach below it. Here every such share is taken from the screen as it is.
 */
export const screenUnits = (): Plugin => ({
  postcssPlugin: 'screen-units',
  Once(sheet) {
    sheet.walkDecls((declaration) => {
      if (declaration.value.includes('url(')) return
      declaration.value = declaration.value.replace(SHARE_OF_SCREEN, (share) => `calc(${share} / var(--grown, 1))`)
    })
  },
})
