import { Button, type ButtonVariant } from '../../shell/controls/Button'
import { Spinner } from '../../shell/controls/Spinner'

interface RowButtonProps extends Pick<ButtonVariant, 'tone'> {
  busy?: boolean
  /** Whether the action is completed. */
  isDone?: boolean
  onClick?: () => void
  children: string
}

/**
 * A button in a player's row. It cannot be pressed while its action runs or after the action is completed. Unlike a
 * disabled button, it keeps the focus.
 */
export function RowButton({ tone, busy = false, isDone = false, onClick, children }: RowButtonProps) {
  const isInactive = busy || isDone
  return (
    <Button
      size="small"
      tone={tone}
      aria-busy={busy || undefined}
      aria-disabled={isInactive || undefined}
      onClick={isInactive ? undefined : onClick}
    >
      {busy && <Spinner />}
      {children}
    </Button>
  )
}
