import { useEffect, useRef } from 'react'
import { memberId } from '../../accounts/session/whoPlays'
import { followAccount } from '../../economy/wallet/accountNews'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { useBackendCall } from '../../shell/backend/useBackendCall'
import type { DrawnCups } from '../liveBracket/useDrawnCups'
import { fetchOwnCups, type OwnCups, type OwnPart, ownPartIn } from './ownCups'

const LOOK_AGAIN_MS = 60_000

type Own = {
  partIn: (slug: string) => OwnPart
  /**
   * True while a request is running. Entries made in another tab or on another device may be missing until the request
   * ends.
   */
  isReading: boolean
  reload: () => void
}

/** Loads the player's tournament entries, and loads them again when a cup changes. */
export function useOwnCups({ who, retry }: Pick<PlayerWallet, 'who' | 'retry'>, cups: DrawnCups | undefined): Own {
  const userId = memberId(who)
  const answer = useBackendCall<OwnCups>(userId, () => fetchOwnCups(), { everyMs: LOOK_AGAIN_MS })
  const { reload } = answer
  const known = useRef(cups)
  useEffect(() => {
    // A changed cup may affect the player's entry. The first loaded cups do not count as a change.
    if (known.current && cups !== known.current) reload()
    known.current = cups
  }, [cups, reload])
  useEffect(() => (userId ? followAccount(reload) : undefined), [userId, reload])

  const payments = 'value' in answer && answer.value ? countPayments(answer.value) : null
  const knownPayments = useRef(payments)
  useEffect(() => {
    if (payments === null) return
    // A new fee, refund or prize changes the player's balance, so the wallet is loaded again.
    if (knownPayments.current !== null && payments !== knownPayments.current) retry()
    knownPayments.current = payments
  }, [payments, retry])

  return { partIn: (slug) => ownPartIn(slug, who.kind, answer), isReading: answer.kind === 'loading', reload }
}

/** Returns how often tournaments have changed the player's balance, by entry fees, refunds and prizes. */
const countPayments = (cups: OwnCups): number =>
  cups.size + [...cups.values()].filter(({ isRefunded, prizeCoins }) => isRefunded || prizeCoins > 0).length
