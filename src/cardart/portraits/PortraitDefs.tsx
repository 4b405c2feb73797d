/*
 * Defines the gradients and the clip path that the other shapes of a portrait refer to by id.
 * Metal and background tones come from fixed ink colours, while cloth, helm, skin and jewel take
 * theirs from the palette. It draws nothing visible itself.
 */
import { PORTRAIT_INK as INK, type PortraitIds, type PortraitPalette } from './portraitPalettes'

interface PortraitDefsProps {
  ids: PortraitIds
  palette: PortraitPalette
}

/**
 * The gradients use the default units, so they stretch over the box of each shape they fill. A
 * perfectly horizontal or vertical line has an empty box and would not be painted by them. The
 * clip circle uses the portrait's own coordinates instead, and its radius of 46 matches the
 * background disc in Portrait. The definitions may depend only on what the ids encode, since
 * portraits with equal ids can share a page.
 */
export function PortraitDefs({ ids, palette }: PortraitDefsProps) {
  return (
    <defs>
      <linearGradient id={ids.frame} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0%" stopColor={INK.brassLight} />
        <stop offset="35%" stopColor={INK.brass} />
        <stop offset="65%" stopColor={INK.brassDark} />
        <stop offset="100%" stopColor={INK.brass} />
      </linearGradient>
      <radialGradient id={ids.inner} cx="32%" cy="22%" r="92%">
        <stop offset="0%" stopColor="#2e3a36" stopOpacity={0.85} />
        <stop offset="45%" stopColor="#0e1814" stopOpacity={0.85} />
        <stop offset="100%" stopColor={INK.backdrop} stopOpacity={0.96} />
      </radialGradient>
      <linearGradient id={ids.uni} x1="0" y1="0" x2="0" y2="1">
        <stop offset="0%" stopColor={palette.uniform} />
        <stop offset="38%" stopColor={palette.uniformHighlight} stopOpacity={0.6} />
        <stop offset="100%" stopColor={palette.uniformShade} />
      </linearGradient>
      <linearGradient id={ids.helm} x1="0" y1="0" x2="1" y2="1">
        <stop offset="0%" stopColor={palette.trimHighlight} stopOpacity={0.95} />
        <stop offset="35%" stopColor={palette.trim} />
        <stop offset="100%" stopColor={palette.trimShade} />
      </linearGradient>
      <linearGradient id={ids.brass} x1="0" y1="0" x2="0" y2="1">
        <stop offset="0%" stopColor={INK.brassLight} />
        <stop offset="50%" stopColor={INK.brass} />
        <stop offset="100%" stopColor={INK.brassDark} />
      </linearGradient>
      <radialGradient id={ids.skin} cx="42%" cy="32%" r="85%">
        <stop offset="0%" stopColor={palette.skinHighlight} />
        <stop offset="55%" stopColor={palette.skin} />
        <stop offset="100%" stopColor={palette.skinShade} />
      </radialGradient>
      <radialGradient id={ids.jewel} cx="35%" cy="30%" r="75%">
        <stop offset="0%" stopColor={palette.jewelGlow} />
        <stop offset="55%" stopColor={palette.jewelCore} />
        <stop offset="100%" stopColor="#1a0610" />
      </radialGradient>
      <clipPath id={ids.clip}>
        <circle cx={50} cy={50} r={46} />
      </clipPath>
    </defs>
  )
}
