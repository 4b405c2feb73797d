/* Makes `prefers-reduced-motion` media queries follow the player's own setting. While the setting is on, each such
   query is replaced by one that is always true or always false. (A selector on the root element would be slower:
   browsers would check it for every element on each style change.) */
const MEDIA_REPLACEMENTS = [
  [/\(\s*prefers-reduced-motion\s*:\s*reduce\s*\)/, '(min-width: 0px)'],
  [/\(\s*prefers-reduced-motion\s*:\s*no-preference\s*\)/, '(max-width: 0px)'],
] as const

/** The original media queries, which are restored when the player turns reduced motion off. */
const originalQueries = new Map<CSSMediaRule, string>()

function overrideQueriesIn({ cssRules }: CSSStyleSheet | CSSGroupingRule) {
  for (const rule of cssRules) {
    if (rule instanceof CSSMediaRule) {
      const originalQuery = rule.media.mediaText
      const replacedQuery = MEDIA_REPLACEMENTS.reduce(
        (text, [pattern, replacement]) => text.replace(pattern, replacement),
        originalQuery,
      )
      if (replacedQuery !== originalQuery) {
        originalQueries.set(rule, originalQuery)
        rule.media.mediaText = replacedQuery
      }
    }
    // Style rules can contain nested media queries.
    if ('cssRules' in rule) overrideQueriesIn(rule as CSSGroupingRule)
  }
}

function overrideAllQueries() {
  for (const sheet of document.styleSheets)
    try {
      overrideQueriesIn(sheet)
    } catch {
      // Browsers do not return the rules of a style sheet whose download has failed.
    }
}

/** Replaces the reduced-motion queries in style sheets that are added later, for example by lazily loaded pages. */
const createStyleSheetObserver = () =>
  new MutationObserver((changes) => {
    for (const { addedNodes } of changes) {
      for (const added of addedNodes) {
        if (added instanceof HTMLLinkElement) added.addEventListener('load', overrideAllQueries, { once: true })
        else if (added instanceof HTMLStyleElement) overrideAllQueries()
      }
    }
  })

let styleSheetObserver: MutationObserver | null = null

export function overrideMotionQueries(isReduced: boolean) {
  if (isReduced === (styleSheetObserver !== null)) return
  if (isReduced) {
    styleSheetObserver = createStyleSheetObserver()
    styleSheetObserver.observe(document.head, { childList: true })
    overrideAllQueries()
    // The observer does not report style sheets that were already loading.
    for (const link of document.querySelectorAll('link[rel="stylesheet"]'))
      link.addEventListener('load', overrideAllQueries)
    return
  }
  styleSheetObserver?.disconnect()
  styleSheetObserver = null
  for (const [rule, originalQuery] of originalQueries) rule.media.mediaText = originalQuery
  originalQueries.clear()
}
