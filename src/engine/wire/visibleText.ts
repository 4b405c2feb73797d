/** Matches invisible characters, and characters that change the text direction. */
const HIDDEN = /(?!\u200c|\u200d|\ufe0f)\p{Default_Ignorable_Code_Point}|[\u2028\u2029\u2800\ufff9-\ufffb]/gu
/**
 * Matches invisible joining characters that have no effect. Sinhala and many emoji need such characters, but after
 * Latin letters, spaces and digits they do nothing.
 */
const UNNEEDED_JOINERS = /(^|[^\u0250-\u{10ffff}])(?:\u200c|\u200d|\ufe0f)+/gu
/**
 * Matches combining marks after the fourth one on a letter. No language uses more, and longer stacks would cover the
 * lines above and below.
 */
const STACKED_MARKS = /(\p{Mn}{4})\p{Mn}+/gu

/** Removes invisible characters and oversized accents, so that two texts that look the same are the same. */
export function visibleText(text: string): string {
  return text.replace(HIDDEN, '').replace(UNNEEDED_JOINERS, '$1').replace(STACKED_MARKS, '$1')
}
