/**
 * Part of a policy. Texts may contain **bold** text, _italic_ text and [links](URL). Bengali words within English text
 * are detected by their characters. The policy pages and the standalone HTML documents render the same blocks.
 */
export type LegalBlock =
  | { readonly kind: 'heading' | 'subheading'; readonly text: string }
  | { readonly kind: 'paragraph'; readonly text: string; readonly lang?: 'bn' }
  | { readonly kind: 'list'; readonly items: readonly string[] }

export type LegalSection = { readonly testId: string; readonly blocks: readonly LegalBlock[] }

/** Product-specific texts in a policy that both products share. */
export type PolicyWords = {
  readonly name: string
  /** Last paragraphs of the document, in Bengali. */
  readonly closing?: readonly LegalBlock[]
}

export type LegalDocument = {
  readonly title: string
  /** Date of the last change: YYYY-MM-DD. */
  readonly date: string
  readonly testId: string
  readonly pagerTestId: string
  readonly pagerLabel: string
  readonly sections: readonly LegalSection[]
}

export const heading = (text: string): LegalBlock => ({ kind: 'heading', text })
export const subheading = (text: string): LegalBlock => ({ kind: 'subheading', text })
export const paragraph = (text: string): LegalBlock => ({ kind: 'paragraph', text })
/** Creates a paragraph in Bengali. */
export const bengali = (text: string): LegalBlock => ({ kind: 'paragraph', text, lang: 'bn' })
export const list = (...items: string[]): LegalBlock => ({ kind: 'list', items })

/** Paragraph that is part of both privacy policies. */
export const WHO_SEES_WHAT =
  'We do not sell personal data. The people at your table see your display name, your photo and your score, and on your player card your level, coins and matches. Rankings, cups and clubs show others your name, your photo and how you did there; players can also find you by your name.'

export type LegalWords =
  | { readonly kind: 'plain' | 'bold' | 'italic' | 'bengali'; readonly text: string }
  | { readonly kind: 'link'; readonly text: string; readonly href: string }

const MARKS =
  /\*\*(?<bold>[^*]+)\*\*|_(?<italic>[^_]+)_|\[(?<text>[^\]]+)\]\((?<href>[^)]+)\)|(?<bengali>[\u0980-\u09ff][\s\u0980-\u09ff]*[\u0980-\u09ff])/g

export function wordsOf(text: string): LegalWords[] {
  const words: LegalWords[] = []
  let read = 0
  const plainUntil = (end: number) => {
    if (end > read) words.push({ kind: 'plain', text: text.slice(read, end) })
  }
  for (const match of text.matchAll(MARKS)) {
    plainUntil(match.index)
    read = match.index + match[0].length
    const { bold, italic, bengali, text: label, href } = match.groups ?? {}
    if (bold) words.push({ kind: 'bold', text: bold })
    else if (italic) words.push({ kind: 'italic', text: italic })
    else if (bengali) words.push({ kind: 'bengali', text: bengali })
    else words.push({ kind: 'link', text: label, href })
  }
  plainUntil(text.length)
  return words
}
