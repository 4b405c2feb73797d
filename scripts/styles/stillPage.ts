import { atRule, type Declaration, type Plugin } from 'postcss'

/**
 * Selectors of animations that always run: countdowns, loading indicators, and elements whose animation removes them
 * from the page. The message about a slow start (index.html) appears by a delayed animation.
 */
const GOES_ON = /\.(pt-timer-ring__disc|v-spinner|pt-bootsplash|late)(?![\w-])[^\s]*$/

const MOTION = /^(animation|transition)(-|$)/

/** True if the style sheet handles reduced motion itself, or if the rule is a step within `@keyframes`. */
const isAsked = ({ parent }: { parent?: unknown }): boolean => {
  const above = parent as { name?: string; params?: string; parent?: unknown } | undefined
  if (above === undefined) return false
  return above.name === 'keyframes' || !!above.params?.includes('prefers-reduced-motion') || isAsked(above)
}

/**
 * Wraps every animation and transition in a media query, so that none of them runs for users who prefer reduced motion.
 * A single rule that disables the animations of all elements would slow down the first style calculation by half on
 * slow phones.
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
