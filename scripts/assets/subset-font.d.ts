/**
 * Types the call that `symbolFont.ts` makes: font bytes and wanted characters in, smaller font
 * out.
 */
declare module 'subset-font' {
  export default function subsetFont(
    font: Buffer,
    text: string,
    options: {
      targetFormat: 'truetype' | 'woff2'
      variationAxes?: Record<string, { min: number; max: number }>
      keepFeatures?: string[]
    },
  ): Promise<Buffer>
}
