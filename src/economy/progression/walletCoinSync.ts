import * as v from 'valibot'
import { createLocalRecord } from '../../shell/localRecord'
import { loadProgressionState, saveProgressionState } from './progressionRecord'

/** The wallet's balance that was last taken over, so that coins spent here since then stay spent. */
const lastSynced = createLocalRecord<number | null>({
  key: 'velmora304.progression.syncedCoins.v1',
  schema: v.nullable(v.number()),
  initial: () => null,
})

/** Raises the coins towards the wallet's balance, by no more than the wallet has gained since the last time. */
export function syncCoinsFromWallet(balance: number): void {
  if (!Number.isFinite(balance) || balance <= 0) return
  const state = loadProgressionState()
  const gained = balance - (lastSynced.read() ?? 0)
  const missing = balance - state.velmoraCoins
  if (gained !== 0) lastSynced.write(balance)
  const raise = Math.min(gained, missing)
  if (raise > 0) saveProgressionState({ ...state, velmoraCoins: state.velmoraCoins + raise })
}
