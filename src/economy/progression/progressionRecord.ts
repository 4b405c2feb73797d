import * as v from 'valibot'
import { isRecord } from '../../shell/backend/isRecord'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { shareGiftedCardBacks } from './giftedCardBacks'
import { localDateIso } from './localDates'
import { defaultProgressionState, normalizeProgressionState, type ProgressionState } from './progressionState'

/** For each account, the wallet's balance that was last taken over into the record. */
export const syncedCoins = createLocalRecord<Readonly<Record<string, number>>>({
  key: 'velmora304.progression.syncedCoins.v1',
  schema: v.record(v.string(), v.number()),
  initial: () => ({}),
})

/** Nothing has been taken over into a record that begins anew: the wallet makes good coins that were lost. */
function beginProgression(): ProgressionState {
  syncedCoins.clear()
  return defaultProgressionState(localDateIso())
}

const record = createLocalRecord<ProgressionState>({
  key: 'velmora304.progression.v1',
  schema: v.pipe(
    v.custom(isRecord),
    v.transform((stored) => normalizeProgressionState(stored, localDateIso())),
  ),
  initial: beginProgression,
})

/** The record as it stands now, whichever tab changed it last; the same object until something does. */
export const loadProgressionState = record.read

export const subscribeToProgression = record.subscribe

/** False when the device refuses to store it; the record then holds for this page only. */
export function saveProgressionState(next: ProgressionState): boolean {
  const stored = record.write(next)
  shareGiftedCardBacks(next)
  return stored
}

export const resetProgression = (): boolean => saveProgressionState(beginProgression())
