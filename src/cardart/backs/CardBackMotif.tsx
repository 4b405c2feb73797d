/*
 * Picks the component that draws the motif named by the visual and passes all props on to it
 * unchanged.
 */
import type { ReactNode } from 'react'
import type { CardBackMotif as MotifId } from '../cardBackCatalogue'
import { ArchMonogramMotif } from './ArchMonogramMotif'
import { CompassMonogramMotif } from './CompassMonogramMotif'
import { CrownMonogramMotif } from './CrownMonogramMotif'
import { HolographicOrbitMotif } from './HolographicOrbitMotif'
import { KolamMotif } from './KolamMotif'
import { LaurelMonogramMotif } from './LaurelMonogramMotif'
import { MonogramMotif } from './MonogramMotif'
import type { MotifProps } from './motifProps'
import { TigerCrestMotif } from './TigerCrestMotif'

/**
 * The record type requires an entry for each motif id, so an id added to the catalogue's type does
 * not compile until it has a component here.
 */
const MOTIFS: Readonly<Record<MotifId, (props: MotifProps) => ReactNode>> = {
  monogram_v304: MonogramMotif,
  monogram_v304_crown: CrownMonogramMotif,
  monogram_v304_laurel: LaurelMonogramMotif,
  monogram_v304_arch: ArchMonogramMotif,
  monogram_v304_compass: CompassMonogramMotif,
  kolam_lotus_pulli: KolamMotif,
  tiger_crest: TigerCrestMotif,
  holographic_orbit: HolographicOrbitMotif,
}

export function CardBackMotif(props: MotifProps) {
  // The capital letter matters: JSX would take a lower-case name for an SVG or HTML tag. The table
  // is constant, so the same motif keeps its component type between renders and React keeps its
  // elements.
  const Motif = MOTIFS[props.visual.motif]
  return <Motif {...props} />
}
