/*
 * Connects card back records to the SVG gradients and patterns that paint them. One function
 * registers six definitions for a record, and the other builds the url() reference to one of them.
 * Both derive the name from the record's id, so a reference paints only after the definitions of
 * that record have been installed.
 */
import type { CardBackRecord } from '../cardBackCatalogue'
import { damaskPattern, installSvgDefs, linearGradient, radialGradient } from '../svgDefs'

/**
 * A new name also needs a definition in installCardBackDefs; the compiler does not check this.
 */
export type CardBackFill = 'field' | 'metal' | 'damask' | 'shine' | 'shadow' | 'holo'

/**
 * For the record back_royal and the name metal, this returns "url(#cb-back_royal-metal)".
 */
export function cardBackFill({ id }: CardBackRecord, name: CardBackFill): string {
  return `url(#cb-${id}-${name})`
}

export function installCardBackDefs({ id, palette, accent }: CardBackRecord): void {
  const name = `cb-${id}`
  installSvgDefs(name, () =>
    [
      radialGradient(`${name}-field`, 50, 40, 80, [
        [0, palette.bright],
        [55, palette.mid],
        [100, palette.dark],
      ]),
      linearGradient(`${name}-metal`, [
        [0, accent.lift],
        [20, accent.lift, 0.9],
        [55, accent.mid],
        [85, accent.shade],
        [100, accent.shade, 0.85],
      ]),
      damaskPattern(`${name}-damask`, accent.mid, 0.55, 1.1, 0.45),
      radialGradient(`${name}-shine`, 22, 20, 65, [
        [0, '#fff', 0.45],
        [42, '#fff', 0.1],
        [100, '#fff', 0],
      ]),
      radialGradient(`${name}-shadow`, 84, 86, 72, [
        [0, '#000', 0.42],
        [55, '#000', 0.1],
        [100, '#000', 0],
      ]),
      linearGradient(
        `${name}-holo`,
        [
          [0, '#a8f0ff'],
          [30, '#6a8cff'],
          [55, '#c8a0ff'],
          [80, '#ff8cd0'],
          [100, '#ffd28c'],
        ],
        'x1="0" y1="0" x2="1" y2="1"',
      ),
    ].join(''),
  )
}
