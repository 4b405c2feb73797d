/** Characters that show nothing, or turn the direction of the text after them. */
const HIDDEN = /(?!\u200c|\u200d|\ufe0f)\p{Default_Ignorable_Code_Point}|[\u2028\u2029\u2800\ufff9-\ufffb]/gu
/** Joiners make Sinhala letters and many emoji; after Latin letters, blanks and digits they only hide. */
const IDLE_JOINERS = /(^|[^\u0250-\u{10ffff}])(?:\u200c|\u200d|\ufe0f)+/gu

/** What is left of a text that looks no different from another one. */
export function visibleText(text: string): string {
  return text.replace(HIDDEN, '').replace(IDLE_JOINERS, '$1')
}
