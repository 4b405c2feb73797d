/*
 * Stands in for the chat panel until its code has arrived. Meanwhile a button reports the wish to
 * open the chat through `onOpenChange`, and a waiting dialog shows while `isOpen` is true. The
 * panel then gets the same props, so it appears already open if the player has asked for it.
 */
import type { ComponentProps } from 'react'
import { lateCode, WaitingDialog } from '../../shell/controls/LatePart'
import { useLateCode } from '../../shell/controls/useLateCode'
import type { PrivateChatPanel } from './PrivateChatPanel'

const CHAT = lateCode(() => import('./PrivateChatPanel').then((m) => m.PrivateChatPanel))

/** Loads the chat panel after the table has rendered, or earlier if the player opens the chat. */
export function LateChat(props: ComponentProps<typeof PrivateChatPanel>) {
  const { code, tryAgain } = useLateCode(CHAT.load, { here: CHAT.here, keepsPage: true })
  const { isOpen, onOpenChange } = props
  if (code.kind === 'ready') return <code.part {...props} />
  return (
    <>
      <button
        type="button"
        className="v-unseen"
        aria-label="Open chat"
        data-testid="private-chat-toggle"
        onClick={() => onOpenChange(true)}
      >
        Chat
      </button>
      {isOpen && (
        <WaitingDialog hasFailed={code.kind === 'failed'} onRetry={tryAgain} onDismiss={() => onOpenChange(false)} />
      )}
    </>
  )
}
