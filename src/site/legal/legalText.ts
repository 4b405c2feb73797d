/**
 * Part of a legal document. Texts may contain **bold** text, _italic_ text and [links](URL). Bengali words within
 * English text are detected by their characters. The application and the standalone HTML documents render the same
 * blocks.
 */
export type LegalBlock =
  | { readonly kind: 'heading' | 'subheading'; readonly text: string }
  | { readonly kind: 'paragraph'; readonly text: string; readonly lang?: 'bn' }
  | { readonly kind: 'list'; readonly items: readonly string[] }

export type LegalSection = {
  readonly testId: string
  readonly blocks: readonly LegalBlock[]
  /** Shows a button for the cookie settings below the text. The fragment `#cookies` opens this section. */
  readonly isAboutCookies?: boolean
}

/** Texts of a legal document that differ between the two products. */
export type PolicyCopy = {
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

/** Paragraph that is part of the privacy policies of both products. */
export const WHO_SEES_WHAT =
  'We do not sell personal data. The people at your table see your display name, your photo and your score, and on your player card your level, coins and matches. Rankings, cups and clubs show others your name, your photo and how you did there; players can also find you by your name. Once you have friends or look for some, everybody who is signed in can see since when you are online, and whether you are playing. Once you switch on voice chat at a table, the people there who use it too can see the network address of your device, because voices usually go straight from one device to the other.'

export type InlineText =
  | { readonly kind: 'plain' | 'bold' | 'italic' | 'bengali'; readonly text: string }
  | { readonly kind: 'link'; readonly text: string; readonly href: string }

const INLINE_MARKUP =
  /\*\*(?<bold>[^*]+)\*\*|_(?<italic>[^_]+)_|\[(?<text>[^\]]+)\]\((?<href>[^)]+)\)|(?<bengali>[\u0980-\u09ff][\s\u0980-\u09ff]*[\u0980-\u09ff])/g

export function parseInlineText(text: string): InlineText[] {
  const inlineTexts: InlineText[] = []
  let parsedUntil = 0
  const addPlainText = (end: number) => {
    if (end > parsedUntil) inlineTexts.push({ kind: 'plain', text: text.slice(parsedUntil, end) })
  }
  for (const match of text.matchAll(INLINE_MARKUP)) {
    addPlainText(match.index)
    parsedUntil = match.index + match[0].length
    const { bold, italic, bengali, text: label, href } = match.groups ?? {}
    if (bold) inlineTexts.push({ kind: 'bold', text: bold })
    else if (italic) inlineTexts.push({ kind: 'italic', text: italic })
    else if (bengali) inlineTexts.push({ kind: 'bengali', text: bengali })
    else inlineTexts.push({ kind: 'link', text: label, href })
  }
  addPlainText(text.length)
  return inlineTexts
}
