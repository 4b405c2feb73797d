/** Characters that show nothing, or turn the direction of the text after them. */
const HIDDEN = /(?!\u200c|\u200d|\ufe0f)\p{Default_Ignorable_Code_Point}|[\u2028\u2029\u2800\ufff9-\ufffb]/gu
/** Joiners make Sinhala letters and many emoji; after Latin letters, blanks and digits they only hide. */
const IDLE_JOINERS = /(^|[^\u0250-\u{10ffff}])(?:\u200c|\u200d|\ufe0f)+/gu
/** No language sets more signs on one letter. A tower of them covers what stands above and below. */
const TOWERS = /(\p{Mn}{4})\p{Mn}+/gu

/** What is left of a text that looks no different from another one, and stays in its line. */
export function visibleText(text: string): string {
  return text.replace(HIDDEN, '').replace(IDLE_JOINERS, '$1').replace(TOWERS, '$1')
}
