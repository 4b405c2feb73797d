/** The options that a host can set before creating the table. */
export type TableOptions = {
  name: string
  matchLength: string
  fillers: string
  note: string
  pub: boolean
  fill: boolean
  spec: boolean
  voice: boolean
}

export const DEFAULT_TABLE_OPTIONS: TableOptions = {
  name: 'Family Night',
  matchLength: 'best5',
  fillers: 'L2',
  note: 'See you at 8pm! Bring your A-game 🎴',
  pub: false,
  fill: true,
  spec: true,
  voice: false,
}

export const MATCH_LENGTHS = {
  single: 'Single hand',
  best5: 'Best of 5',
  best10: 'Best of 10',
  endless: 'Endless (until quit)',
}

export const AI_FILLERS = {
  L1: 'L1 — Safe (beginner)',
  L2: 'L2 — Balanced',
  L3: 'L3 — Tactical (hard)',
}
