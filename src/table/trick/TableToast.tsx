/*
 * Shows the current table message, which screen readers announce politely.
 */
import type { TableToastMessage } from '../../engine/view/tableView'
import { useCx } from '../profile/useCx'
import './trickNotes.css'

export function TableToast({ toast }: { toast: TableToastMessage | null }) {
  const cx = useCx()
  if (!toast) return null
  // The key remounts the element for each new id, even if the text stays the same.
  return (
    <div
      key={toast.id}
      className={cx('pt-note pt-plate pt-toast')}
      data-testid="toast"
      data-variant={toast.variant}
      role="status"
      aria-live="polite"
    >
      {toast.message}
    </div>
  )
}
