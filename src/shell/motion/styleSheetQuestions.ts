/*
 * Style sheets ask the device whether the page should be still. While the player's own switch is on, each such question
 * gets the answer that a still device would give. (A condition on the root element instead would be looked at for every
 * element whenever anything changes.)
 */
const ANSWERS = [
  [/\(\s*prefers-reduced-motion\s*:\s*reduce\s*\)/, '(min-width: 0px)'],
  [/\(\s*prefers-reduced-motion\s*:\s*no-preference\s*\)/, '(max-width: 0px)'],
] as const

/** The questions as they were written, to be asked again once the switch is off. */
const asked = new Map<CSSMediaRule, string>()

function answerIn({ cssRules }: CSSStyleSheet | CSSGroupingRule) {
  for (const rule of cssRules) {
    if (rule instanceof CSSMediaRule) {
      const question = rule.media.mediaText
      const answer = ANSWERS.reduce((text, [wish, told]) => text.replace(wish, told), question)
      if (answer !== question) {
        asked.set(rule, question)
        rule.media.mediaText = answer
      }
    }
    // Style rules may hold others, too.
    if ('cssRules' in rule) answerIn(rule as CSSGroupingRule)
  }
}

const answerAll = () => {
  for (const sheet of document.styleSheets) answerIn(sheet)
}

/** Pages bring sheets of their own, which have rules only once they have arrived. */
const comingSheets = () =>
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) {
      for (const added of addedNodes) {
        if (added instanceof HTMLLinkElement) added.addEventListener('load', answerAll, { once: true })
        else if (added instanceof HTMLStyleElement) answerAll()
      }
    }
  })

let coming: MutationObserver | null = null

export function answerStillPage(isStill: boolean) {
  if (isStill === (coming !== null)) return
  if (isStill) {
    coming = comingSheets()
    coming.observe(document.head, { childList: true })
    answerAll()
    // Those on their way when the page began.
    for (const link of document.querySelectorAll('link[rel="stylesheet"]')) link.addEventListener('load', answerAll)
    return
  }
  coming?.disconnect()
  coming = null
  for (const [rule, question] of asked) rule.media.mediaText = question
  asked.clear()
}
