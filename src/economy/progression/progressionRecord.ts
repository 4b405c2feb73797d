import * as v from 'valibot'
import { isRecord } from '../../shell/backend/isRecord'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { unlockGrantedCardBacks } from './grantedCardBacks'
import { localDateIso } from './localDates'
import { defaultProgressionState, normalizeProgressionState, type ProgressionState } from './progressionState'

/** For each account, the wallet balance that was last applied to the progression record of this device. */
export const syncedCoins = createLocalRecord<Readonly<Record<string, number>>>({
  key: 'velmora304.progression.syncedCoins.v1',
  schema: v.record(v.string(), v.number()),
  initial: () => ({}),
})

/**
 * Returns a new record. Normally, only the difference from the last applied wallet balance is added to the record. The
 * last applied balances are cleared here, so that the new record gets the account's whole balance.
 */
function createProgression(): ProgressionState {
  syncedCoins.clear()
  return defaultProgressionState(localDateIso())
}

const record = createLocalRecord<ProgressionState>({
  key: 'velmora304.progression.v1',
  schema: v.pipe(
    v.custom(isRecord),
    v.transform((stored) => normalizeProgressionState(stored, localDateIso())),
  ),
  initial: createProgression,
})

/** Returns the latest record, including changes from other tabs. Returns the same object until something changes. */
export const loadProgressionState = record.read

export const subscribeToProgression = record.subscribe

export const useProgressionState = (): ProgressionState => useLocalRecord(record)

/** Saves the record. Returns false if storage fails; the changes are then lost when the page is closed. */
export function saveProgressionState(next: ProgressionState): boolean {
  const stored = record.update(() => next)
  unlockGrantedCardBacks(next)
  return stored
}

export const resetProgression = (): boolean => saveProgressionState(createProgression())
