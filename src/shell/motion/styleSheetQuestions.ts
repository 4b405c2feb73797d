/* Makes `prefers-reduced-motion` media queries follow the player's own setting. While the setting is on, each such
   query is replaced by one that is always true or always false. (A selector on the root element would be slower:
   browsers would check it for every element on each style change.) */
const ANSWERS = [
  [/\(\s*prefers-reduced-motion\s*:\s*reduce\s*\)/, '(min-width: 0px)'],
  [/\(\s*prefers-reduced-motion\s*:\s*no-preference\s*\)/, '(max-width: 0px)'],
] as const

/** The original media queries, which are restored when the setting is turned off. */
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
    // Style rules can contain nested media queries.
    if ('cssRules' in rule) answerIn(rule as CSSGroupingRule)
  }
}

const answerAll = () => {
  for (const sheet of document.styleSheets) answerIn(sheet)
}

/** Lazy pages add their own style sheets. Their media queries are replaced after the style sheet has loaded. */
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
    // The observer does not report style sheets that were already loading.
    for (const link of document.querySelectorAll('link[rel="stylesheet"]')) link.addEventListener('load', answerAll)
    return
  }
  coming?.disconnect()
  coming = null
  for (const [rule, question] of asked) rule.media.mediaText = question
  asked.clear()
}
