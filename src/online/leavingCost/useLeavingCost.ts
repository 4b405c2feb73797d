import { useEffect, useState } from 'react'
import * as v from 'valibot'
import { useAuth } from '../../accounts/session/useAuth'
import { refreshSignedInWallet } from '../../economy/wallet/sharedWallets'
import { MAX_ABSENCE_SECONDS } from '../../engine/wire/absence'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { formatCount } from '../../shell/texts/numberTexts'

const responseSchema = v.object({ coins: v.number() })

/**
 * The room code of the last table for which the player has seen the cost of leaving. Saved so that the cost is shown
 * only once.
 */
const noticeShownFor = createLocalRecord({ key: 'velmora304:leavingCostTold', schema: v.string(), initial: () => '' })

interface LeavingCostOptions {
  /** Fetches the cost again whenever this value changes. */
  refetchKey?: unknown
  /** Shows the cost a second time, because the end of the match may have hidden the first notice too soon. */
  isRepeated?: boolean
}

/**
 * Returns the coins that the server charged while the player was away from a match, so that the page can show them
 * once. Returns 0 for guests and until the cost is known.
 */
export function useLeavingCost(
  roomId: string | null,
  { refetchKey, isRepeated = false }: LeavingCostOptions = {},
): number {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  const [cost, setCost] = useState({ of: roomId, coins: 0 })

  // biome-ignore lint/correctness/useExhaustiveDependencies: `refetchKey` only triggers a new request
  useEffect(() => {
    if (!roomId || !userId || (noticeShownFor.read() === roomId && !isRepeated)) return
    let isOver = false
    void callProcedure('get_my_leaving_cost_v1', { p_room_id: roomId }, responseSchema).then((result) => {
      if (isOver || !result.ok || result.value.coins <= 0) return
      noticeShownFor.write(roomId)
      refreshSignedInWallet(userId)
      setCost({ of: roomId, coins: result.value.coins })
    })
    return () => {
      isOver = true
    }
  }, [roomId, userId, refetchKey, isRepeated])

  return cost.of === roomId ? cost.coins : 0
}

export const leavingCostText = (coins: number): string =>
  `Being away for over ${MAX_ABSENCE_SECONDS} seconds cost you ${formatCount(coins)} coins.`
