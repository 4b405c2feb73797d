import { useEffect, useRef } from 'react'
import { signedInUserId } from '../../accounts/session/playerIdentity'
import { subscribeToAccountChanges } from '../../economy/wallet/accountChanges'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import type { SeededCups } from '../liveBracket/useSeededCups'
import { fetchOwnCups, type OwnCups, type OwnEntryState, ownEntryStateIn } from './ownCups'

const POLL_INTERVAL_MS = 60_000

type OwnCupsState = {
  entryStateIn: (slug: string) => OwnEntryState
  /**
   * True while a request is running. Entries made in another tab or on another device may be missing until the request
   * ends.
   */
  isReading: boolean
  reload: () => void
}

/** Loads the player's tournament entries, and loads them again when a cup changes. */
export function useOwnCups(
  { identity, retry }: Pick<PlayerWallet, 'identity' | 'retry'>,
  cups: SeededCups | undefined,
): OwnCupsState {
  const userId = signedInUserId(identity)
  const result = useBackendCall<OwnCups>(userId, () => fetchOwnCups(), { everyMs: POLL_INTERVAL_MS })
  const { reload } = result
  const latestCups = useRef(cups)
  useEffect(() => {
    // A changed cup may affect the player's entry. The first loaded cups do not count as a change.
    if (latestCups.current && cups !== latestCups.current) reload()
    latestCups.current = cups
  }, [cups, reload])
  useEffect(() => (userId ? subscribeToAccountChanges(reload) : undefined), [userId, reload])

  const balanceChanges = 'value' in result && result.value ? countBalanceChanges(result.value) : null
  const previousBalanceChanges = useRef(balanceChanges)
  useEffect(() => {
    if (balanceChanges === null) return
    // A new fee, refund or prize changes the player's balance, so the wallet is loaded again.
    if (previousBalanceChanges.current !== null && balanceChanges !== previousBalanceChanges.current) retry()
    previousBalanceChanges.current = balanceChanges
  }, [balanceChanges, retry])

  return {
    entryStateIn: (slug) => ownEntryStateIn(slug, identity.kind, result),
    isReading: result.kind === 'loading',
    reload,
  }
}

/** Returns how often tournaments have changed the player's balance, by entry fees, refunds and prizes. */
const countBalanceChanges = (cups: OwnCups): number =>
  cups.size + [...cups.values()].filter(({ isRefunded, prizeCoins }) => isRefunded || prizeCoins > 0).length
