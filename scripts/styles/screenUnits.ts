import type { Plugin } from 'postcss'

const SHARE_OF_SCREEN = /(?<![\w.#-])(-?(?:\d*\.)?\d+)([sld]?v)(w|h|min|max)\b/g

/**
 * Two corrections to shares of the screen, such as `5vh`:
 * - On large screens pages grow as a whole (`--grown` in global.css). A browser then makes these shares grow, too:
 *   `100vh` would reach below the screen.
 * - A phone's browser measures `vh` as if its address bar were gone. Here it is the height that is left beside the bar,
 *   so that nothing changes its size while the bar slides. What fills the screen at any moment is `100dvh` high.
 */
export const screenUnits = (): Plugin => ({
  postcssPlugin: 'screen-units',
  Once(sheet) {
    sheet.walkDecls((declaration) => {
      if (declaration.value.includes('url(')) return
      declaration.value = declaration.value.replace(SHARE_OF_SCREEN, (_, share, kind, side) => {
        const unit = kind === 'v' && side !== 'w' ? `sv${side}` : `${kind}${side}`
        return `calc(${share}${unit} / var(--grown, 1))`
      })
    })
  },
})
