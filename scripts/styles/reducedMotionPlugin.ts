import { atRule, type Declaration, type Plugin } from 'postcss'

/**
 * Elements that are animated even if the user prefers reduced motion: countdowns, loading indicators, and the splash
 * screen, which disappears by its animation.
 */
const ALWAYS_ANIMATED = /\.(pt-timer-ring__disc|v-spinner|pt-bootsplash|late)(?![\w-])[^\s]*$/

const MOTION_PROPERTY = /^(animation|transition)(-|$)/

/** True if the style sheet handles reduced motion itself, or if the rule is a step within `@keyframes`. */
const isMotionAllowed = ({ parent }: { parent?: unknown }): boolean => {
  const parentRule = parent as { name?: string; params?: string; parent?: unknown } | undefined
  if (parentRule === undefined) return false
  return (
    parentRule.name === 'keyframes' ||
    !!parentRule.params?.includes('prefers-reduced-motion') ||
    isMotionAllowed(parentRule)
  )
}

/**
 * Wraps every animation and transition in a media query, so that none of them runs for users who prefer reduced motion.
 * A single rule that disables the animations of all elements would slow down the first style calculation by half on
 * slow phones.
 */
export const reducedMotionPlugin = (): Plugin => ({
  postcssPlugin: 'still-page',
  Once(sheet) {
    sheet.walkRules((rule) => {
      if (isMotionAllowed(rule) || rule.selectors.every((selector) => ALWAYS_ANIMATED.test(selector))) return
      const motionDeclarations = rule.nodes.filter(
        (node): node is Declaration => node.type === 'decl' && MOTION_PROPERTY.test(node.prop) && node.value !== 'none',
      )
      if (motionDeclarations.length === 0) return
      const mediaQuery = atRule({ name: 'media', params: '(prefers-reduced-motion: no-preference)' })
      rule.insertAfter(motionDeclarations[motionDeclarations.length - 1], mediaQuery)
      mediaQuery.append(motionDeclarations)
    })
  },
})
