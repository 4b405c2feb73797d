import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { ownerId, useIdentity } from '../../accounts/session/playerIdentity'
import { Button } from '../../shell/controls/Button'

/**
 * Maximum time between a click and its action. Afterwards the action does not run, because the player may have given
 * up.
 */
const TIMEOUT_MS = 10_000

type TransactionButtonProps = Omit<ComponentProps<typeof Button>, 'onClick'> & { onClick: () => void | Promise<void> }

/**
 * Button for purchases, registrations and claims. If the player's identity is not known yet, the action waits for it,
 * and runs only if the expected account is confirmed in time.
 */
export function TransactionButton({ onClick, busy, children, ...buttonProps }: TransactionButtonProps) {
  const identity = useIdentity()
  const currentOwner = ownerId(identity)
  const [pendingClick, setPendingClick] = useState<{ account: string | null } | null>(null)
  const [hasTimedOut, setTimedOut] = useState(false)
  const [isRunning, setRunning] = useState(false)
  const runAction = useRef(() => {})
  runAction.current = () => {
    const result = onClick()
    if (!(result instanceof Promise)) return
    setRunning(true)
    void result.finally(() => setRunning(false))
  }
  const isKnown = identity.kind !== 'unknown'

  useEffect(() => {
    if (!pendingClick) return
    if (!isKnown) {
      const timer = setTimeout(() => {
        setPendingClick(null)
        setTimedOut(true)
      }, TIMEOUT_MS)
      return () => clearTimeout(timer)
    }
    setPendingClick(null)
    if (pendingClick.account === currentOwner) runAction.current()
  }, [isKnown, pendingClick, currentOwner])

  return (
    <Button
      {...buttonProps}
      busy={busy || isRunning || pendingClick !== null}
      onClick={() => (isKnown ? runAction.current() : setPendingClick({ account: currentOwner }))}
    >
      {pendingClick ? 'One moment…' : hasTimedOut && !isKnown ? 'No answer. Try again' : children}
    </Button>
  )
}
