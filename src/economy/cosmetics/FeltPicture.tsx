/*
 * Passes four tones of a felt to the style sheet as CSS custom properties, which do the drawing on
 * an otherwise empty span.
 */
import type { CSSProperties } from 'react'
import type { tierFelt } from '../catalogues/tableSkins'
import './cosmeticPictures.css'

/** Small preview of a table with this felt. */
export function FeltPicture({ felt }: { felt: ReturnType<typeof tierFelt> }) {
  // CSSProperties has no custom properties, so the type adds the `--felt-` names.
  const tones: CSSProperties & Record<`--felt-${string}`, string> = {
    '--felt-1': felt.felt1,
    '--felt-2': felt.felt2,
    '--felt-3': felt.felt3,
    '--felt-gold': felt.gold2,
  }
  return <span className="cosmetic-felt" style={tones} aria-hidden="true" />
}
