import { atRule, type Declaration, type Plugin, type Rule } from 'postcss'

const COLOR = String.raw`([^\s(),]+|[\w-]+\([^()]+\))`
const COLOR_MIX = new RegExp(String.raw`color-mix\(in srgb, ${COLOR}(?: (\d+)%)?, ${COLOR}(?: (\d+)%)?\)`, 'g')

/**
 * Returns the colour with the larger share. A colour that is mostly transparent becomes a white of the same transparency,
 * because all pages are dark.
 */
function similarColor(_: string, first: string, firstShare: string, second: string, secondShare: string): string {
  const share = Number(firstShare ?? 100 - Number(secondShare ?? 50))
  if (second === 'transparent' && share < 60) return `rgb(255 255 255 / ${share}%)`
  return share < 50 ? second : first
}

/**
 * Adds similar colours for browsers without `color-mix` (Chrome before 111, iPhones before iOS 16.2). These browsers
 * ignore the whole declaration, so a dialog would have no background.
 */
export const colorMixFallback = (): Plugin => ({
  postcssPlugin: 'color-mix-fallback',
  Once(sheet) {
    const rules = new Map<Rule, Declaration[]>()
    sheet.walkDecls((declaration) => {
      const { parent, prop, value } = declaration
      if (parent?.type !== 'rule') return
      const rule = parent as Rule
      const fallbacks = rules.get(rule) ?? []
      // A repeated `border` resets the `border-width` after it, which is therefore repeated, too.
      const isReset = fallbacks.some((fallback) => prop.startsWith(`${fallback.prop}-`))
      if (!isReset && !value.includes('color-mix(')) return
      const similar = declaration.clone({ value: value.replace(COLOR_MIX, similarColor) })
      if (similar.value.includes('color-mix(')) throw declaration.error('write it as color-mix(in srgb, A 20%, B)')
      rules.set(rule, [...fallbacks, similar])
    })
    for (const [rule, declarations] of rules) {
      const query = atRule({ name: 'supports', params: 'not (color: color-mix(in srgb, red, red))' })
      query.append(rule.clone({ nodes: declarations }))
      rule.after(query)
    }
  },
})
