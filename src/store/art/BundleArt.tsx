/*
 * Picks the drawing that belongs to a kind of store offer and renders it.
 */
import type { ComponentType } from 'react'
import type { BundleKind } from '../catalogue/storeCatalogue'
import { ChestArt } from './ChestArt'
import { LockedPanelArt } from './LockedPanelArt'
import { PouchArt } from './PouchArt'
import { SealArt } from './SealArt'
import { TowerArt } from './TowerArt'
import { VaultArt } from './VaultArt'

/**
 * `satisfies` demands a drawing for each BundleKind at compile time, while the wider declared type
 * makes a lookup possibly undefined, so BundleArt has to check it.
 */
const DRAWINGS: Readonly<Partial<Record<string, ComponentType>>> = {
  welcome: PouchArt,
  stack: TowerArt,
  treasury: ChestArt,
  vault: VaultArt,
  daily: SealArt,
  ad: LockedPanelArt,
} satisfies Record<BundleKind, ComponentType>

/** The drawing for a kind of offer. Renders nothing for an unknown kind. */
export function BundleArt({ kind }: { kind: BundleKind }) {
  const Art = DRAWINGS[kind]
  return Art ? <Art /> : null
}
