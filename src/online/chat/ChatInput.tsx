/*
 * Holds the text being typed and hands a cleaned version to `sendText` on submit. The draft is
 * cleared only after `sendText` has returned true. The parent supplies the ref of the field.
 */
import { type FormEvent, type RefObject, useState } from 'react'
import { MAX_CHAT_LENGTH, normalizeChatText } from '../../engine/wire/chatText'
import { Button } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'

interface ChatInputProps {
  input: RefObject<HTMLInputElement | null>
  /** True while the connection is down. */
  disabled: boolean
  /** Returns false if the message could not be sent. */
  sendText: (text: string) => boolean
}

/** The input field of the chat. Keeps the text if sending fails. */
export function ChatInput({ input, disabled, sendText }: ChatInputProps) {
  const [draft, setDraft] = useState('')
  // The length check and the sending use this text, while the field shows the draft as typed: `
  // Hello all ` is sent as `Hello all`.
  const text = normalizeChatText(draft)
  const canSend = !disabled && text.length >= 1 && text.length <= MAX_CHAT_LENGTH

  function submit(event: FormEvent) {
    event.preventDefault()
    // Checks `canSend` again, because a submit event need not come from the button.
    if (!canSend || !sendText(text)) return
    setDraft('')
    // Clicking the button can take the focus away from the field, so it is put back for the next
    // message.
    input.current?.focus()
  }

  return (
    <form className="table-chat-write" onSubmit={submit}>
      <Field
        ref={input}
        label="Chat message"
        hideLabel
        value={draft}
        maxLength={MAX_CHAT_LENGTH}
        placeholder={disabled ? 'Reconnecting…' : 'Type a message…'}
        disabled={disabled}
        autoComplete="off"
        autoCorrect="on"
        enterKeyHint="send"
        data-testid="private-chat-input"
        onChange={({ target }) => setDraft(target.value)}
      />
      <Button
        type="submit"
        tone="gold"
        disabled={!canSend}
        aria-label="Send chat message"
        data-testid="private-chat-send"
      >
        Send
      </Button>
    </form>
  )
}
