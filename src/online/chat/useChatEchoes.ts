import { useEffect, useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { REPLY_PATIENCE_MS } from '../socket/usePendingRequest'
import { type ChatEcho, dropEchoedMessages } from './chatEntries'

interface ChatLine {
  chatLog: readonly RoomChatMessage[]
  mySeat: SeatId
  /** False when nothing left the page. */
  send: (text: string) => boolean
}

/** This player's messages on their way to the table and back. */
export function useChatEchoes({ chatLog, mySeat, send }: ChatLine) {
  const [echoes, setEchoes] = useState<readonly ChatEcho[]>([])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new echo may be in the log already
  useEffect(() => setEchoes((echoes) => dropEchoedMessages(chatLog, echoes, mySeat)), [chatLog, mySeat, echoes.length])

  const fail = (tempId: string) =>
    setEchoes((echoes) => echoes.map((echo) => (echo.tempId === tempId ? { ...echo, status: 'failed' } : echo)))

  function say(text: string): boolean {
    const tempId = newRequestId('pcc', 36)
    setEchoes((echoes) => [...echoes, { tempId, text, sentAtMs: Date.now(), status: 'sending' }])
    const isSent = send(text)
    // The line may drop on the way, and the socket swallows what comes too quickly after the last message.
    if (isSent) setTimeout(() => fail(tempId), REPLY_PATIENCE_MS)
    else fail(tempId)
    return isSent
  }

  return {
    echoes,
    say,
    sayAgain({ tempId, text }: ChatEcho) {
      setEchoes((echoes) => echoes.filter((echo) => echo.tempId !== tempId))
      say(text)
    },
  }
}
