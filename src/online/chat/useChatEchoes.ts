import { useEffect, useState } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import { newRequestId } from '../../engine/wire/requestIds'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { REPLY_TIMEOUT_MS } from '../socket/request'
import { type ChatEcho, dropEchoedMessages, dropLateMessages } from './chatEntries'

interface ChatConnection {
  chatLog: readonly RoomChatMessage[]
  mySeat: SeatId
  /** Returns false if the message could not be sent. */
  send: (text: string) => boolean
}

/** Messages that this player has sent and the server has not returned yet. */
export function useChatEchoes({ chatLog, mySeat, send }: ChatConnection) {
  const [echoes, setEchoes] = useState<readonly ChatEcho[]>([])

  // biome-ignore lint/correctness/useExhaustiveDependencies: a new echo may be in the log already
  useEffect(() => {
    setEchoes((echoes) => dropLateMessages(chatLog, dropEchoedMessages(chatLog, echoes, mySeat), mySeat))
  }, [chatLog, mySeat, echoes.length])

  const fail = (tempId: string) =>
    setEchoes((echoes) => echoes.map((echo) => (echo.tempId === tempId ? { ...echo, status: 'failed' } : echo)))

  function sendText(text: string): boolean {
    const tempId = newRequestId('pcc', 36)
    const lastChatId = chatLog.at(-1)?.chatId ?? 0
    setEchoes((echoes) => [...echoes, { tempId, text, sentAtMs: Date.now(), status: 'sending', lastChatId }])
    const isSent = send(text)
    // A sent message can still get lost: the connection may drop, and the socket discards messages that follow each
    // other too quickly.
    if (isSent) setTimeout(() => fail(tempId), REPLY_TIMEOUT_MS)
    else fail(tempId)
    return isSent
  }

  return {
    echoes,
    sendText,
    resend({ tempId, text }: ChatEcho) {
      setEchoes((echoes) => echoes.filter((echo) => echo.tempId !== tempId))
      sendText(text)
    },
  }
}
