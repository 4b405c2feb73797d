/*
 * Shows the messages from the server together with the player's own messages that the server has
 * not returned yet. `mergeChatMessages` combines both lists on every render, and an entry of the
 * kind `local` is drawn by `Echo`. A failed echo can be tapped, which passes it to `onRetry`; this
 * component sends nothing itself.
 */
import { useLayoutEffect, useRef } from 'react'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { EmptyState } from '../../shell/controls/states'
import { useMinuteClock } from '../../shell/hooks/useMinuteClock'
import { type ChatEcho, chatSenderLabel, mergeChatMessages, relativeChatTime, type SeatNames } from './chatEntries'

interface ChatLogProps {
  chatLog: readonly RoomChatMessage[]
  echoes: readonly ChatEcho[]
  mySeat: SeatId
  seatNames: SeatNames
  isOpen: boolean
  /** True once the table has closed. */
  hasEnded?: boolean
  onRetry: (echo: ChatEcho) => void
}

/** The list of chat messages, scrolled to the newest one. */
export function ChatLog({ chatLog, echoes, mySeat, seatNames, isOpen, hasEnded, onRetry }: ChatLogProps) {
  const log = useRef<HTMLDivElement>(null)
  // Updates the age of the messages.
  useMinuteClock()
  // biome-ignore lint/correctness/useExhaustiveDependencies: scrolls again after every new message
  useLayoutEffect(() => {
    // Runs before the browser paints, so the old position is not seen. Opening the panel also
    // scrolls down. The effect depends on the lengths of the lists, so an echo that merely changes
    // its status leaves the position alone. Nothing happens where `scrollTo` does not exist.
    if (isOpen) log.current?.scrollTo?.({ top: log.current.scrollHeight })
  }, [isOpen, chatLog.length, echoes.length])

  const entries = mergeChatMessages(chatLog, echoes, mySeat)
  return (
    <div
      ref={log}
      className="table-chat-log"
      role="log"
      // The table announces new messages itself, because this panel is usually closed.
      aria-live="off"
      data-testid="private-chat-log"
    >
      {entries.length === 0 && !hasEnded && (
        <EmptyState title="Quiet at the table">Say hello, share a good-luck, or call a great play.</EmptyState>
      )}
      {entries.map((entry) => {
        if (entry.kind === 'local') return <Echo key={entry.tempId} echo={entry} onRetry={onRetry} />
        const { chatId, fromPlayerId, text, sentAt } = entry
        // Messages from the server include the player's own, which are recognised by the seat.
        const isOwn = fromPlayerId === mySeat
        return (
          <div
            key={chatId}
            className="v-row table-chat-message"
            data-own={isOwn}
            data-testid={`private-chat-msg-${chatId}`}
            translate="no"
          >
            <b className="v-line">{isOwn ? 'You' : chatSenderLabel(fromPlayerId, seatNames)}</b>
            <span>{text}</span>
            <small>{relativeChatTime(sentAt, Date.now())}</small>
          </div>
        )
      })}
    </div>
  )
}

/**
 * A message on its way or failed. The text for a failure has the role `alert`, so that screen
 * readers can announce it although the log itself is silent.
 */
function Echo({ echo, onRetry }: { echo: ChatEcho; onRetry: (echo: ChatEcho) => void }) {
  const { tempId, text, status } = echo
  const hasFailed = status === 'failed'
  // Only a failed message can be tapped, so only then is it a real button with `type` and
  // `onClick`. Otherwise the spread below adds nothing.
  const EntryTag = hasFailed ? 'button' : 'div'
  return (
    <EntryTag
      className="v-row table-chat-message"
      data-own="true"
      data-echo-status={status}
      data-testid={`private-chat-echo-${tempId}`}
      translate="no"
      {...(hasFailed && { type: 'button', onClick: () => onRetry(echo) })}
    >
      <b>You</b>
      <span>{text}</span>
      <small role={hasFailed ? 'alert' : undefined}>{hasFailed ? "Couldn't send · tap to retry" : 'Sending…'}</small>
    </EntryTag>
  )
}
