import { useEffect, useState } from 'react'
import * as v from 'valibot'
import { useAuth } from '../../accounts/session/useAuth'
import { refreshSignedInWallet } from '../../economy/wallet/sharedWallets'
import { SECONDS_TO_RETURN } from '../../engine/wire/absence'
import { callProcedure } from '../../shell/backend/procedure'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { formatCount } from '../../shell/texts/numberTexts'

const answerSchema = v.object({ coins: v.number() })

/** The table of which the player has been told. */
const told = createLocalRecord({ key: 'velmora304:leavingCostTold', schema: v.string(), initial: () => '' })

interface Telling {
  /** Asks again whenever it changes. */
  occasion?: unknown
  /** Tells it a second time: a notice that the end of the match cuts short may not have been read. */
  isRepeated?: boolean
}

/**
 * The coins that it cost the player to be away from a match, told once: the server took them meanwhile, and nobody has
 * said so. 0 for guests, and while nothing is known.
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
