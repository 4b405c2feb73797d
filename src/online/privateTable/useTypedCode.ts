import { useState } from 'react'
import { normalizeTableCode, TABLE_CODE_LENGTH, validateJoinCode } from '../invites/joinCode'
import { canJoin } from './privateTableFlow'
import type { usePrivateTableFlow } from './usePrivateTableFlow'

type Flow = Pick<ReturnType<typeof usePrivateTableFlow>, 'flow' | 'join' | 'reset'>

/** The code of a friend's table: typed by the player, or brought along by a link. */
export function useTypedCode(linkedCode: string, { flow, join, reset }: Flow) {
  const [text, setText] = useState(linkedCode)
  const [error, setError] = useState<string | null>(null)
  /** The last one that was tried. */
  const [tried, setTried] = useState('')

  return {
    text,
    error,
    tried,
    join() {
      if (!canJoin(flow)) return
      const checked = validateJoinCode(text)
      if (!checked.ok) {
        reset()
        setError(checked.reason)
        return
      }
      setError(null)
      setTried(checked.normalised)
      join(checked.normalised)
    },
    edit(typed: string) {
      // The field itself cuts nothing: a pasted code often brings a blank along.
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
