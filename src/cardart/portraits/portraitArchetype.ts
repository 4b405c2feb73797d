import { djb2Hash } from '../../shell/texts/djb2'

export const PORTRAIT_ARCHETYPES = ['noble', 'knight', 'page', 'veteran'] as const

export type PortraitArchetype = (typeof PORTRAIT_ARCHETYPES)[number]

/**
 * Returns the archetype of a bot, such as "knight", which depends only on the bot's name. The archetype determines the
 * portrait and the tone of the bot's chat messages.
 */
export function portraitArchetypeFor(name: string | null | undefined): PortraitArchetype {
  if (!name) return 'noble'
  return PORTRAIT_ARCHETYPES[djb2Hash(name) % PORTRAIT_ARCHETYPES.length]
}
