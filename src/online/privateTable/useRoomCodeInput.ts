import { useState } from 'react'
import { normalizeTableCode, TABLE_CODE_LENGTH, validateJoinCode } from '../invites/joinCode'
import { canJoin } from './privateTableFlow'
import type { usePrivateTableFlow } from './usePrivateTableFlow'

type Flow = Pick<ReturnType<typeof usePrivateTableFlow>, 'flow' | 'join' | 'reset'>

/** The room code to join: typed by the player or taken from the link. */
export function useRoomCodeInput(linkedCode: string, { flow, join, reset }: Flow) {
  const [text, setText] = useState(linkedCode)
  const [error, setError] = useState<string | null>(null)
  /** The code of the last attempt to join. */
  const [lastTriedCode, setLastTriedCode] = useState('')

  return {
    text,
    error,
    lastTriedCode,
    join() {
      if (!canJoin(flow)) return
      const validation = validateJoinCode(text)
      if (!validation.ok) {
        reset()
        setError(validation.reason)
        return
      }
      setError(null)
      setLastTriedCode(validation.normalised)
      join(validation.normalised)
    },
    edit(typed: string) {
      // The input has no `maxLength`, because pasted codes often contain extra spaces.
      setText(normalizeTableCode(typed).slice(0, TABLE_CODE_LENGTH))
      setError(null)
      if (flow.kind !== 'idle' && flow.kind !== 'creating' && flow.kind !== 'joining') reset()
    },
    dismiss() {
      reset()
      setError(null)
    },
  }
}
