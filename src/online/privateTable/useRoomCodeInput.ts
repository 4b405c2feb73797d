import { useState } from 'react'
import { ROOM_CODE_LENGTH } from '../../engine/wire/roomCode'
import { normalizeTableCode, validateJoinCode } from '../invites/joinCode'
import { canJoin, type PrivateTableFlowState } from './privateTableState'

/** The room code that the player types. The code of a link is filled in already. */
export function useRoomCodeInput(
  linkedCode: string,
  flow: PrivateTableFlowState,
  table: { join: (code: string) => void; dismiss: () => void },
) {
  const [text, setText] = useState(linkedCode)
  const [error, setError] = useState<string | null>(null)

  return {
    text,
    error,
    join() {
      if (!canJoin(flow)) return
      const validation = validateJoinCode(text)
      setError(validation.ok ? null : validation.reason)
      if (validation.ok) table.join(validation.normalised)
      else table.dismiss()
    },
    edit(typed: string) {
      // Pasted and dictated codes often contain spaces. The input has no `maxLength`, which would count them.
      setText(normalizeTableCode(typed).replace(/\s/g, '').slice(0, ROOM_CODE_LENGTH))
      setError(null)
      if (flow.kind !== 'creating' && flow.kind !== 'joining') table.dismiss()
    },
    dismiss() {
      table.dismiss()
      setError(null)
    },
  }
}
