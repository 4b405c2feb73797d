import { djb2Hash } from '../../shell/texts/djb2'

export const PORTRAIT_ARCHETYPES = ['noble', 'knight', 'page', 'veteran'] as const

export type PortraitArchetype = (typeof PORTRAIT_ARCHETYPES)[number]

/** The character behind a computer player's name: its portrait, and the voice of its quips. */
export function portraitArchetypeFor(name: string | null | undefined): PortraitArchetype {
  if (!name) return 'noble'
  return PORTRAIT_ARCHETYPES[djb2Hash(name) % PORTRAIT_ARCHETYPES.length]
}
