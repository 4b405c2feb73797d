type TileSubtextPart = { kind: 'text' | 'figure' | 'warning'; text: string }
/** Small text below a number. */
export type TileSubtext = readonly TileSubtextPart[]

/** Template tag that highlights the inserted numbers: highlightNumbers`${'12'} of ${'30'} new`. */
export const highlightNumbers = (texts: TemplateStringsArray, ...values: string[]): TileSubtext =>
  texts
    .flatMap((text, index): TileSubtextPart[] => [
      { kind: 'text', text },
      { kind: 'figure', text: values[index] ?? '' },
    ])
    .filter(({ text }) => text !== '')

export const warningText = (text: string): TileSubtext => [{ kind: 'warning', text }]
