import { useMemo, useSyncExternalStore } from 'react'
import { readOwnedDeckIds, readOwnedDecksText, subscribeToDecks, unlockDeck } from './deckStore'

export function useOwnedDecks(): readonly [ids: ReadonlySet<string>, unlock: (id: string) => boolean] {
  const stored = useSyncExternalStore(subscribeToDecks, readOwnedDecksText, () => null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the set is made from the text that is watched
  const ids = useMemo(readOwnedDeckIds, [stored])
  return [ids, unlockDeck]
}
