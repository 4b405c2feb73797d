export const GAME_IDS = ['velmora304', 'kestani29'] as const
/** Whose records: the first part of their storage keys and events. */
export type GameId = (typeof GAME_IDS)[number]

export const DEFAULT_GAME: GameId = 'velmora304'

/** One of a kind for each game. */
export function perGame<T>(create: (gameId: GameId) => T): Readonly<Record<GameId, T>> {
  return { velmora304: create('velmora304'), kestani29: create('kestani29') }
}
