/*
 * Draws an armoured figure as a stack of SVG shapes in which later shapes cover earlier ones. The
 * plume comes before the helm so that its root disappears behind the metal, and the mail comes
 * before both the helm and the neck plate, which overlap its upper and lower edges. The shoulder
 * plates and the cloth on the chest follow last. Nothing here keeps state, so the picture depends
 * only on the ids, palette and style passed in.
 */
import { PortraitJewel } from './PortraitJewel'
import { PortraitShoulders } from './PortraitShoulders'
import { PORTRAIT_INK as INK, type PortraitFigureProps } from './portraitPalettes'

/** A knight with a plume on his closed helm, which hides the face. */
export function KnightFigure({ ids, palette, style }: PortraitFigureProps) {
  // A style with a crest brings its own pair of colours. Otherwise the plume takes two shades of
  // the uniform. The first colour fills the back and front layers and the second fills the layer
  // between them, so the pair needs some contrast for the layers to stand apart. The plume's group
  // starts at (50, 22), which puts its tip at (22, -30) on (72, -8), outside the circle, where the
  // clip path in Portrait cuts it off.
  const [outer, inner] = style.crest ?? [palette.uniformHighlight, palette.uniform]
  // The neck plate and both shoulder plates share this gradient with the helm. It stretches over
  // the bounding box of each shape, so each plate runs from light at the upper left to dark at the
  // lower right.
  const helm = `url(#${ids.helm})`
  return (
    <g strokeLinejoin="round">
      <PortraitShoulders palette={palette} />
      <g transform="translate(50 22)" stroke={INK.outline}>
        <path
          d="M-3 -4 C-3 -17 6 -27 22 -30 C34 -27 38 -12 33 4 C30 14 25 17 22 13 C27 5 24 -7 15 -10 C8 -12 3 -9 2 -3 Z"
          fill={outer}
          strokeWidth={0.45}
          opacity={0.95}
        />
        <path
          d="M-2 -4 C0 -15 9 -22 19 -20 C30 -17 32 -5 28 7 C27 11 24 13 22.6 11 C26 2 23 -9 14 -11 C8 -12 4 -9 2 -3 Z"
          fill={inner}
          strokeWidth={0.45}
        />
        <path
          d="M0 -4 C3 -12 10 -15.5 17 -13 C24 -10 26 -2 24 6 C22 -4 18 -9 12 -10 C7 -10.6 4 -8 2 -3 Z"
          fill={outer}
          strokeWidth={0.4}
        />
        <path
          d="M0 -5 C5 -17 14 -20 21 -16 C28 -11 29 -2 25.4 7"
          fill="none"
          stroke={palette.trim}
          strokeWidth={0.35}
          opacity={0.8}
        />
      </g>
      <Aventail fill={palette.trimShade} link={palette.trimHighlight} />
      <Helm ids={ids} palette={palette} />
      <path
        d="M39 56 Q50 60 61 56 C60.4 59 56 61 50 62.6 C44 61 39.6 59 39 56 Z"
        fill={style.crest ? style.beard[0] : '#3e2a10'}
        stroke={INK.outline}
        strokeWidth={0.45}
      />
      <path d="M44 58.4 Q47 60.4 50 61.4" fill="none" stroke="#1a0e02" strokeWidth={0.35} opacity={0.6} />
      <path
        d="M26 64 Q38 68.4 50 68.5 Q62 68.4 74 64 C74.6 72 77 77 80 84 H20 C23 77 25.4 72 26 64 Z"
        fill={helm}
        stroke={INK.outline}
        strokeWidth={0.65}
      />
      <path
        d="M27 65.4 Q39 69.7 50 69.8 Q61 69.7 73 65.4"
        fill="none"
        stroke={INK.brassLight}
        strokeWidth={0.4}
        opacity={0.7}
      />
      <path d="M23.6 76 Q50 82 76.4 76" fill="none" stroke={INK.outline} strokeWidth={0.45} opacity={0.7} />
      {[
        [34, 72],
        [50, 74],
        [66, 72],
      ].map(([x, y]) => (
        <circle key={x} cx={x} cy={y} r={0.8} fill={INK.brassLight} stroke={INK.outline} strokeWidth={0.25} />
      ))}
      {[28, 72].map((x) => (
        <g key={x}>
          <ellipse cx={x} cy={84} rx={11} ry={7} fill={helm} stroke={INK.outline} strokeWidth={0.6} />
          <path
            d={`M${x - 9.6} 86.6 Q${x} 92 ${x + 9.6} 86.6`}
            fill="none"
            stroke={INK.outline}
            strokeWidth={0.4}
            opacity={0.6}
          />
          <ellipse cx={x - 2.5} cy={81} rx={3} ry={2} fill={INK.brassLight} opacity={0.55} />
          <circle cx={x} cy={84} r={1.3} fill={palette.trim} stroke={INK.outline} strokeWidth={0.25} />
        </g>
      ))}
      <path d="M36 84 H64 L66 96 H34 Z" fill={`url(#${ids.uni})`} stroke={INK.outline} strokeWidth={0.6} />
      <g fill="none" stroke={palette.trim} strokeLinecap="round">
        <path d="M38 84 L36 96 M62 84 L64 96" strokeWidth={0.45} />
        <path
          d="M50 86 V94 M47 90 H53 M49 86 Q50 85 51 86 M49 94 Q50 95 51 94 M47 89 Q46 90 47 91 M53 89 Q54 90 53 91"
          strokeWidth={0.8}
        />
      </g>
      <circle cx={50} cy={90} r={0.9} fill={palette.trim} />
    </g>
  )
}

/** The chain mail between helm and shoulders. */
function Aventail({ fill, link }: { fill: string; link: string }) {
  // Six horizontal lines, 3 units apart, stand for the rows of links. Each dash of 0.9 and gap of
  // 0.7 repeats every 1.6 units, so the top row of 34 units shows about 21 links. The line ends
  // follow the slanted sides of the shape and have to move with them.
  return (
    <>
      <path
        d="M34 46 C33 56 31 62 28 68 H72 C69 62 67 56 66 46 Z"
        fill={fill}
        stroke={INK.outline}
        strokeWidth={0.55}
      />
      <path
        d="M33 52 H67 M32.6 55 H67.4 M32 58 H68 M31 61 H69 M30 64 H70 M29 67 H71"
        stroke={link}
        strokeWidth={0.7}
        strokeDasharray="0.9 0.7"
        opacity={0.45}
      />
    </>
  )
}

/**
 * Coordinates are relative to (50, 30), so the eye slit at 3.5 to 6.5 lies at 33.5 to 36.5 in the
 * portrait. The lower visor starts at 12, exactly where the dome ends, and the riveted band from 9
 * to 14 is painted later to hide this seam. If one of the three moves, the others must follow. The
 * slit and the jewel come after the dome, which would otherwise cover the jewel and the slit.
 */
function Helm({ ids, palette }: Pick<PortraitFigureProps, 'ids' | 'palette'>) {
  // The id must be one that PortraitDefs has defined in the same portrait, because a fill that
  // points to a missing gradient paints nothing.
  const helm = `url(#${ids.helm})`
  return (
    <g transform="translate(50 30)">
      {/* The lower part of the visor, with more breathing slits on one side, as in real armour. */}
      <path d="M-17 12 C-17 21 -12 28 0 33 C12 28 17 21 17 12 Z" fill={helm} stroke={INK.outline} strokeWidth={0.65} />
      <path d="M4 31 C12 27 16.4 21 16.4 13 H9 C9.6 21 8 27 4 31 Z" fill={INK.brassDark} opacity={0.35} />
      <path d="M0 14 V32.4" stroke={INK.outline} strokeWidth={0.5} opacity={0.75} />
      <path
        d="M4 18 V22 M7 17.6 V21.6 M10 17 V20.4 M4 24.4 V27.4 M7 23.6 V26.2 M-4 18 V22 M-7 17.6 V21.6 M-10 17 V20.4"
        stroke={INK.outline}
        strokeWidth={1}
        strokeLinecap="round"
      />
      <path
        d="M-19 12 C-20 -6 -12 -17 0 -17 C12 -17 20 -6 19 12 Z"
        fill={helm}
        stroke={INK.outline}
        strokeWidth={0.65}
      />
      <path d="M7 -14.6 C15 -10 18.6 -1 18.2 11.4 H12 C13 0 11.4 -8 7 -14.6 Z" fill={INK.brassDark} opacity={0.28} />
      <path
        d="M-16 -4 Q-9 -15 0 -15.2 Q9 -15 16 -4"
        fill="none"
        stroke={INK.brassLight}
        strokeWidth={0.55}
        opacity={0.9}
      />
      <path d="M15 -7 Q18 0 17 8.6" fill="none" stroke={INK.brassDark} strokeWidth={0.7} opacity={0.6} />
      <path d="M-1.3 -16.9 L-0.8 3.4 H0.8 L1.3 -16.9 Z" fill={palette.trimShade} opacity={0.55} />
      <path d="M-19 9 H19 L17 14 H-17 Z" fill={palette.trimShade} stroke={INK.outline} strokeWidth={0.45} />
      {[-10, 0, 10].map((x) => (
        <circle key={x} cx={x} cy={11.5} r={0.7} fill={INK.brassLight} />
      ))}
      <rect x={-14} y={3.5} width={28} height={3} rx={0.7} fill={INK.outline} opacity={0.92} />
      <path d="M-11 5 H-5 M2 5 H8" stroke="#7a7a7a" strokeWidth={0.5} opacity={0.85} />
      <PortraitJewel cx={0} cy={-3} r={2} palette={palette} gradientId={ids.jewel} />
    </g>
  )
}
