import { Button, type ButtonLook } from '../../shell/controls/Button'
import { Spinner } from '../../shell/controls/Spinner'

interface RowButtonProps extends Pick<ButtonLook, 'tone'> {
  busy?: boolean
  /** It has done its work. */
  isDone?: boolean
  onClick?: () => void
  children: string
}

/** What can be done with one player of a list. It keeps the focus while it works and afterwards, unlike a disabled one. */
export function RowButton({ tone, busy = false, isDone = false, onClick, children }: RowButtonProps) {
  const rests = busy || isDone
  return (
    <Button
      size="small"
      tone={tone}
      aria-busy={busy || undefined}
      aria-disabled={rests || undefined}
      onClick={rests ? undefined : onClick}
    >
      {busy && <Spinner />}
      {children}
    </Button>
  )
}
