type SubPart = { kind: 'text' | 'figure' | 'warning'; text: string }
/** The small line below a figure. */
export type SubLine = readonly SubPart[]

/** A line whose figures stand out: say`${'12'} of ${'30'} new` */
export const say = (texts: TemplateStringsArray, ...figures: string[]): SubLine =>
  texts
    .flatMap((text, index): SubPart[] => [
      { kind: 'text', text },
      { kind: 'figure', text: figures[index] ?? '' },
    ])
    .filter(({ text }) => text !== '')

export const warn = (text: string): SubLine => [{ kind: 'warning', text }]
