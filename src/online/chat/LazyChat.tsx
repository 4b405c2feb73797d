/*
 * Renders a substitute button until the code of the chat panel is ready. The open state belongs to
 * the parent, so a click made while waiting still counts when the panel takes over.
 */
import type { ComponentProps } from 'react'
import { WaitingDialog } from '../../shell/controls/LazyPart'
import { lazyComponent } from '../../shell/controls/lazyComponent'
import { useLazyComponent } from '../../shell/controls/useLazyComponent'
import type { PrivateChatPanel } from './PrivateChatPanel'

/**
 * The import above is for types only, so this `import()` is what loads the panel. `tabIndex` keeps
 * the substitute button out of the Tab order.
 */
const CHAT_PANEL = lazyComponent(() => import('./PrivateChatPanel').then((m) => m.PrivateChatPanel))

/** Loads the chat panel after the table has rendered, or earlier if the player opens the chat. */
export function LazyChat(props: ComponentProps<typeof PrivateChatPanel>) {
  const { isOpen, onOpenChange } = props
  const { state, retry } = useLazyComponent(CHAT_PANEL)
  if (state.kind === 'ready') return <state.component {...props} />
  return (
    <>
      <button
        type="button"
        className="v-unseen"
        tabIndex={-1}
        aria-label="Open chat"
        data-testid="private-chat-toggle"
        onClick={() => onOpenChange(true)}
      >
        Chat
      </button>
      {isOpen && <WaitingDialog state={state} onRetry={retry} onDismiss={() => onOpenChange(false)} />}
    </>
  )
}
