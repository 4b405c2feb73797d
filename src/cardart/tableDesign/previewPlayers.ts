/*
 * Defines the teams, seats and sample data that the preview scenes share.
 */
import type { PreviewCard } from './previewCards'

export type PreviewTeam = 'A' | 'B'
export type PreviewPosition = 'bottom' | 'top' | 'left' | 'right'

export interface PreviewPlayer {
  position: PreviewPosition
  name: string
  initial: string
  team: PreviewTeam
  dealer?: boolean
  partnerTag?: boolean
}

/**
 * Partners sit opposite each other: bottom and top form team A, left and right team B. Positions
 * serve as React keys, so each may occur only once.
 */
export const PREVIEW_PLAYERS: readonly PreviewPlayer[] = [
  { position: 'bottom', name: 'Jonas', initial: 'J', team: 'A' },
  { position: 'top', name: 'Orla', initial: 'O', team: 'A', partnerTag: true },
  { position: 'left', name: 'Milo', initial: 'M', team: 'B', dealer: true },
  { position: 'right', name: 'Selena', initial: 'S', team: 'B' },
]

/**
 * Scenes refer to these cards by index, so reordering them changes which cards are selected or
 * playable.
 */
export const PREVIEW_SAMPLE_HAND: readonly PreviewCard[] = [
  { rank: 'J', suit: 'S' },
  { rank: '9', suit: 'S' },
  { rank: 'A', suit: 'H' },
  { rank: '10', suit: 'C' },
  { rank: 'K', suit: 'D' },
  { rank: 'Q', suit: 'S' },
  { rank: '8', suit: 'H' },
  { rank: '7', suit: 'D' },
]
