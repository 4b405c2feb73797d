import { type AtRule, type Plugin, Rule } from 'postcss'

const QUERY = /\(\s*prefers-reduced-motion\s*:\s*(reduce|no-preference)\s*\)/i
const STILL = ':where(:root[data-reduced-motion="1"])'
const MOVING = ':where(:root:not([data-reduced-motion="1"]))'

/**
 * Lets the player's own switch speak as loudly as the system's. Style sheets ask for `prefers-reduced-motion` only:
 * what they keep for a still page then also holds under the switch's attribute on the root element, and what they keep
 * for a moving page does not. `:where` leaves the weight of every selector as it was.
 */
export const motionSwitch = (): Plugin => ({
  postcssPlugin: 'motion-switch',
  Once(sheet) {
    sheet.walkAtRules('media', (media) => {
      const [, wish] = QUERY.exec(media.params) ?? []
      if (wish === 'no-preference') only(MOVING, media)
      // The other questions beside it still count: a condition that always holds takes its place.
      else if (wish) only(STILL, media.cloneAfter({ params: media.params.replace(QUERY, '(min-width: 0)') }))
    })
  },
})

function only(root: string, media: AtRule) {
  const isInsideRule = media.parent?.type === 'rule'
  const rule = new Rule({ selector: isInsideRule ? `${root} &` : root })
  rule.append(media.nodes ?? [])
  media.append(rule)
}
