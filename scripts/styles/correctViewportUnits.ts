import type { Plugin } from 'postcss'

const VIEWPORT_UNIT = /(?<![\w.#-])(-?(?:\d*\.)?\d+)([sld]?v)(w|h|min|max)\b/g
const ROOT_UNIT = /^--[sld]?v(w|h|min|max)$/

/**
 * Corrects viewport units such as `5vh` in two ways:
 * - Large screens zoom the whole page (`--grown` in global.css). `100vh` would then be higher than the screen in
 *   browsers that zoom these units, too. The units are therefore those of the root element, which is not zoomed
 *   (`--vw` in ownValues.css).
 * - Mobile browsers measure `vh` as if the address bar were hidden. Here it is the height with a visible address bar,
 *   so that nothing changes its size while the bar slides. Use `100dvh` for elements that fill the current height.
 */
export const correctViewportUnits = (): Plugin => ({
  postcssPlugin: 'screen-units',
  Once(sheet) {
    sheet.walkDecls((declaration) => {
      if (declaration.value.includes('url(') || ROOT_UNIT.test(declaration.prop)) return
      declaration.value = declaration.value.replace(VIEWPORT_UNIT, (_, share, kind, side) => {
        const unit = kind === 'v' && side !== 'w' ? `sv${side}` : `${kind}${side}`
        return `calc(${share} * var(--${unit}, 1${unit}) / var(--grown, 1))`
      })
    })
  },
})
