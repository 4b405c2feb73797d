import { useMemo, useSyncExternalStore } from 'react'
import {
  readBoughtCardBackIds,
  readOwnedCardBackIds,
  subscribeToCardBacks,
  unlockCardBackLocally,
} from './cardBackStore'

export function useOwnedCardBackIds(): readonly [ids: ReadonlySet<string>, unlock: (id: string) => boolean] {
  const bought = useSyncExternalStore(subscribeToCardBacks, readBoughtCardBackIds, readBoughtCardBackIds)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the set is made from the list that is watched
  const ids = useMemo(readOwnedCardBackIds, [bought])
  return [ids, unlockCardBackLocally]
}
