import { Lettering } from '../Lettering'

type TextLine = readonly [y: number, size: number, stroke: number]

export type MonogramProps = {
  letter: TextLine
  rule: readonly [y: number, halfWidth: number, thickness: number, opacity?: number]
  numeral: TextLine
  metal: string
  ink?: string
}

/** The letter "V", a horizontal line and the number "304", one below the other. */
export function Monogram({ letter, rule, numeral, metal, ink = '#1a0f02' }: MonogramProps) {
  const [ruleY, halfWidth, thickness, ruleOpacity = 0.85] = rule
  return (
    <>
      <Lettering text="V" y={letter[0]} size={letter[1]} fill={metal} edge={ink} edgeWidth={letter[2]} />
      {/* This rectangle replaces a line, because SVG gradients are not painted on shapes without height. */}
      <rect
        x={-halfWidth}
        y={ruleY - thickness / 2}
        width={2 * halfWidth}
        height={thickness}
        fill={metal}
        opacity={ruleOpacity}
      />
      <Lettering text="304" y={numeral[0]} size={numeral[1]} fill={metal} edge={ink} edgeWidth={numeral[2]} />
    </>
  )
}
