import { useEffect, useState } from 'react'
import * as v from 'valibot'
import type { TableScorecard } from '../../engine/view/tableView'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** Whether this device has already explained why a hand can end while the players still hold cards. */
const isEarlyEndExplained = createLocalRecord({
  key: 'velmora304.earlyEndExplained.v1',
  owner: 'device',
  schema: v.boolean(),
  initial: () => false,
})

/** Returns the explanation for the first hand that ends early, and null for all later ones. */
export function useEarlyEndNote({ endedEarly }: TableScorecard): string | null {
  const [isFirst] = useState(() => endedEarly === true && !isEarlyEndExplained.read())
  useEffect(() => {
    if (isFirst) isEarlyEndExplained.write(true)
  }, [isFirst])
  return isFirst ? 'Ended early: the cards left could not change who wins.' : null
}
