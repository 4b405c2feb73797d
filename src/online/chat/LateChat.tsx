import type { ComponentProps } from 'react'
import { lateCode, WaitingDialog } from '../../shell/controls/LatePart'
import { useLateCode } from '../../shell/controls/useLateCode'
import type { PrivateChatPanel } from './PrivateChatPanel'

const CHAT = lateCode(() => import('./PrivateChatPanel').then((m) => m.PrivateChatPanel))

/** The table is there before its chat; whoever asks for that first gets it as soon as it comes. */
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
