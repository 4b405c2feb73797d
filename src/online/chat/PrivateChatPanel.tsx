import { useEffect, useRef } from 'react'
import * as v from 'valibot'
import type { SeatId } from '../../engine/rules/seats'
import type { RoomChatMessage } from '../../engine/wire/serverFrames'
import { Button } from '../../shell/controls/Button'
import { CloseButton } from '../../shell/controls/CloseButton'
import { useClosesOnBack } from '../../shell/history/useClosesOnBack'
import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import { createLocalRecord, useLocalRecord } from '../../shell/storage/localRecord'
import { useStageFlag } from '../../table/stage/stageFlags'
import { ChatInput } from './ChatInput'
import { ChatLog } from './ChatLog'
import type { SeatNames } from './chatEntries'
import { useChatEchoes } from './useChatEchoes'
import './PrivateChatPanel.css'

const QUICK_CHAT_PHRASES = ['Nice play!', 'Well played', 'Good luck', 'Close one', 'GG!', 'Thank you'] as const

/**
 * The last chat message that the player has read, and its room. Saved because the server sends all messages again after
 * a reload, and they must not count as unread.
 */
const lastReadMessage = createLocalRecord({
  key: 'velmora304.chat.seen.v1',
  schema: v.object({ roomId: v.string(), chatId: v.number() }),
  initial: () => ({ roomId: '', chatId: 0 }),
})

const PANEL_ID = 'private-chat-panel'
const slugOf = (phrase: string) => phrase.toLowerCase().replace(/[^a-z0-9]+/g, '-')

interface PrivateChatPanelProps {
  roomId: string
  localPlayerId: SeatId
  chatLog: readonly RoomChatMessage[]
  sendChat: (roomId: string, text: string) => boolean
  /** True while the connection is down. */
  disabled?: boolean
  /** True once the table has closed: messages can be read but not sent. */
  hasEnded?: boolean
  seatNames: SeatNames
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** Called with the number of messages that were received while the panel was closed. */
  onUnreadChange?: (count: number) => void
}

/**
 * Chat between the players of a private table. The table's chat button opens the panel. The panel's own button is hidden
 * and not in the Tab order.
 */
export function PrivateChatPanel(props: PrivateChatPanelProps) {
  const { roomId, localPlayerId: mySeat, chatLog, sendChat, disabled = false, seatNames, onUnreadChange } = props
  const { isOpen, onOpenChange, hasEnded } = props
  const input = useRef<HTMLInputElement>(null)
  const opener = useRef<Element | null>(null)
  const { echoes, sendText, resend } = useChatEchoes({ chatLog, mySeat, send: (text) => sendChat(roomId, text) })
  const unread = useUnreadCount(roomId, chatLog, isOpen)
  useEffect(() => onUnreadChange?.(unread), [unread, onUnreadChange])
  useStageFlag('chat', isOpen)

  useEffect(() => {
    if (!isOpen) return
    opener.current = document.activeElement
    // On a phone, the on-screen keyboard would cover the messages.
    if (matchesMedia('(pointer: fine)')) input.current?.focus()
  }, [isOpen])

  function close() {
    onOpenChange(false)
    if (opener.current instanceof HTMLElement) opener.current.focus()
  }

  useClosesOnBack(isOpen, close)

  return (
    <>
      <button
        type="button"
        className="v-unseen"
        tabIndex={-1}
        aria-label={isOpen ? 'Close chat' : 'Open chat'}
        aria-expanded={isOpen}
        aria-controls={PANEL_ID}
        data-testid="private-chat-toggle"
        onClick={() => (isOpen ? close() : onOpenChange(true))}
      >
        <ChatIcon />
        {unread > 0 && (
          <span role="img" aria-label={`${unread} unread`} data-testid="private-chat-unread">
            {unread > 9 ? '9+' : unread}
          </span>
        )}
      </button>
      <section
        id={PANEL_ID}
        className="table-chat"
        aria-label="Private play chat"
        aria-hidden={!isOpen}
        inert={!isOpen}
        data-open={isOpen}
        data-testid="private-chat-panel"
        onKeyDown={({ key }) => key === 'Escape' && close()}
      >
        <header className="table-chat-head">
          <h2 className="v-heading">Table Chat</h2>
          <CloseButton isInHeading aria-label="Close chat" data-testid="private-chat-close" onClick={close} />
        </header>
        <ChatLog {...{ chatLog, echoes, mySeat, seatNames, isOpen, hasEnded }} onRetry={resend} />
        {hasEnded ? (
          <p className="v-note">This table has closed.</p>
        ) : (
          <>
            <fieldset className="table-chat-phrases" aria-label="Quick messages" data-testid="private-chat-emotes">
              {QUICK_CHAT_PHRASES.map((phrase) => (
                <Button
                  key={phrase}
                  size="small"
                  disabled={disabled}
                  data-testid={`private-chat-emote-${slugOf(phrase)}`}
                  onClick={() => sendText(phrase)}
                >
                  {phrase}
                </Button>
              ))}
            </fieldset>
            <ChatInput input={input} disabled={disabled} sendText={sendText} />
          </>
        )}
      </section>
    </>
  )
}

/**
 * Returns the number of messages in the log that the player has not read. The difference between message ids would be
 * too large, because the log contains only the newest messages after a reload.
 */
function useUnreadCount(roomId: string, chatLog: readonly RoomChatMessage[], isOpen: boolean): number {
  const lastId = chatLog.at(-1)?.chatId ?? 0
  const lastRead = useLocalRecord(lastReadMessage)
  useEffect(() => {
    if (isOpen && lastId > 0) lastReadMessage.write({ roomId, chatId: lastId })
  }, [roomId, isOpen, lastId])
  const seenId = lastRead.roomId === roomId ? lastRead.chatId : 0
  return isOpen ? 0 : chatLog.filter(({ chatId }) => chatId > seenId).length
}

function ChatIcon() {
  return (
    <svg
      viewBox="0 0 24 24"
      width="20"
      height="20"
      fill="none"
      stroke="currentColor"
      strokeWidth="2"
      aria-hidden="true"
    >
      <path d="M4 5.5h16v11h-9l-4.5 3.8v-3.8H4z" />
    </svg>
  )
}
