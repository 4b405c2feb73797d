import { PORTRAIT_INK as INK, PORTRAIT_SKIN, type PortraitIds, type PortraitPalette } from './portraitPalettes'

interface PortraitFaceProps {
  ids: PortraitIds
  palette: PortraitPalette
  cy: number
  rx: number
  ry: number
}

/** Neck, ears and face of an unmasked figure; the light comes from the upper left. */
export function PortraitFace({ ids, palette, cy, rx, ry }: PortraitFaceProps) {
  const skin = `url(#${ids.skin})`
  const right = 50 + rx
  const chin = cy + ry
  return (
    <>
      <path
        d={`M44 ${chin - 6} V${chin + 9} Q50 ${chin + 15} 56 ${chin + 9} V${chin - 6} Z`}
        fill={palette.skin}
        stroke={INK.outline}
        strokeWidth={0.45}
      />
      <path
        d={`M44 ${chin - 3} Q50 ${chin + 7} 56 ${chin - 3} V${chin + 6} Q51 ${chin + 3} 44 ${chin + 2} Z`}
        fill={palette.skinShade}
        opacity={0.75}
      />
      <g fill={palette.skin} stroke={INK.outline} strokeWidth={0.4}>
        <ellipse cx={50 - rx} cy={cy + 1} rx={1.9} ry={3.4} />
        <ellipse cx={right} cy={cy + 1} rx={1.9} ry={3.4} />
      </g>
      <ellipse cx={50} cy={cy} rx={rx} ry={ry} fill={skin} stroke={INK.outline} strokeWidth={0.55} />
      {/* The skin gradient is shared by all portraits. Other skin tones are painted over it. */}
      {palette.skin !== PORTRAIT_SKIN && (
        <>
          <ellipse cx={50} cy={cy} rx={rx - 0.25} ry={ry - 0.25} fill={palette.skin} />
          <ellipse cx={45.5} cy={cy - 6} rx={rx * 0.52} ry={ry * 0.42} fill={palette.skinHighlight} opacity={0.5} />
        </>
      )}
      {/* Shadow on the right cheek, which is turned away from the light. */}
      <path
        d={`M${right - 2.6} ${cy - 9} C${right + 0.4} ${cy} ${right - 1} ${cy + 8} 52 ${chin - 0.4} C${right - 5} ${cy + 9} ${right - 3.4} ${cy} ${right - 2.6} ${cy - 9} Z`}
        fill={palette.skinShade}
        opacity={0.5}
      />
    </>
  )
}
