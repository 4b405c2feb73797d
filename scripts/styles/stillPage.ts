import { atRule, type Declaration, type Plugin } from 'postcss'

/** What tells the time, and what leaves the page by its own motion. The word on a late application (index.html) has to wait. */
const GOES_ON = /\.(pt-timer-ring__disc|v-spinner|pt-bootsplash|late)(?![\w-])[^\s]*$/

const MOTION = /^(animation|transition)(-|$)/

/** A sheet that asks for itself has thought about it, and the steps of a motion come only with the motion. */
const isAsked = ({ parent }: { parent?: unknown }): boolean => {
  const above = parent as { name?: string; params?: string; parent?: unknown } | undefined
  if (above === undefined) return false
  return above.name === 'keyframes' || !!above.params?.includes('prefers-reduced-motion') || isAsked(above)
}

/**
 * A still page for whoever asked for one: each motion in a style sheet is asked first whether it is welcome. One rule that
 * takes the motions of all elements away would have the browser look for some in each of them: the first styles of a page
 * took a slow phone half again as long.
 */
export const stillPage = (): Plugin => ({
  postcssPlugin: 'still-page',
  Once(sheet) {
    sheet.walkRules((rule) => {
      if (isAsked(rule) || rule.selectors.every((selector) => GOES_ON.test(selector))) return
      const motions = rule.nodes.filter(
        (node): node is Declaration => node.type === 'decl' && MOTION.test(node.prop) && node.value !== 'none',
      )
      if (motions.length === 0) return
      const question = atRule({ name: 'media', params: '(prefers-reduced-motion: no-preference)' })
      rule.insertAfter(motions[motions.length - 1], question)
      question.append(motions)
    })
  },
})
