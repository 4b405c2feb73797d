import { useEffect, useState } from 'react'
import * as v from 'valibot'
import { useAuth } from '../../accounts/session/useAuth'
import { refreshSignedInWallet } from '../../economy/wallet/sharedWallets'
import { SECONDS_TO_RETURN } from '../../engine/wire/absence'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { formatCount } from '../../shell/texts/numberTexts'

const answerSchema = v.object({ coins: v.number() })

/** The code of the last table whose cost was shown. Saved so that the cost is shown only once. */
const told = createLocalRecord({ key: 'velmora304:leavingCostTold', schema: v.string(), initial: () => '' })

interface Telling {
  /** Fetches the cost again whenever this value changes. */
  occasion?: unknown
  /**
   * Shows the cost even if it was shown before, because the end of the match may have hidden the first notice too soon.
   */
  isRepeated?: boolean
}

/**
 * Returns the coins that the server charged while the player was away from a match, so that the page can show them
 * once. Returns 0 for guests and until the cost is known.
 */
export function useLeavingCost(roomId: string | null, { occasion, isRepeated = false }: Telling = {}): number {
  const { status, user } = useAuth()
  const userId = status === 'authenticated' ? user?.id : undefined
  const [cost, setCost] = useState({ of: roomId, coins: 0 })

  // biome-ignore lint/correctness/useExhaustiveDependencies: the occasion is only a reason to ask
  useEffect(() => {
    if (!roomId || !userId || (told.read() === roomId && !isRepeated)) return
    let isOver = false
    void callProcedure('get_my_leaving_cost_v1', { p_room_id: roomId }, answerSchema).then((answer) => {
      if (isOver || !answer.ok || answer.value.coins <= 0) return
      told.write(roomId)
      refreshSignedInWallet(userId)
      setCost({ of: roomId, coins: answer.value.coins })
    })
    return () => {
      isOver = true
    }
  }, [roomId, userId, occasion, isRepeated])

  return cost.of === roomId ? cost.coins : 0
}

export const leavingCostText = (coins: number): string =>
  `Being away for over ${SECONDS_TO_RETURN} seconds cost you ${formatCount(coins)} coins.`
