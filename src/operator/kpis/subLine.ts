type SubPart = { kind: 'text' | 'figure' | 'warning'; text: string }
/** Small text below a number. */
export type SubLine = readonly SubPart[]

/** Creates a text with highlighted numbers from a template: say`${'12'} of ${'30'} new`. */
export const say = (texts: TemplateStringsArray, ...figures: string[]): SubLine =>
  texts
    .flatMap((text, index): SubPart[] => [
      { kind: 'text', text },
      { kind: 'figure', text: figures[index] ?? '' },
    ])
    .filter(({ text }) => text !== '')

export const warn = (text: string): SubLine => [{ kind: 'warning', text }]
