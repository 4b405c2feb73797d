import { PORTRAIT_INK as INK, type PortraitPalette } from './portraitPalettes'

/** The cloak behind a figure, which reaches the frame on both sides. The light comes from the left. */
export function PortraitShoulders({ palette }: { palette: PortraitPalette }) {
  return (
    <>
      <path
        d="M2 98 C6 84 20 77 36 74 Q50 71 64 74 C80 77 94 84 98 98 Z"
        fill={palette.uniformShade}
        stroke={INK.outline}
        strokeWidth={0.55}
      />
      <path
        d="M8 88 C15 81 24 78 34 76 M14 91 C19 85 25 81 32 79"
        fill="none"
        stroke={palette.uniformHighlight}
        strokeWidth={0.6}
        strokeLinecap="round"
        opacity={0.6}
      />
    </>
  )
}
