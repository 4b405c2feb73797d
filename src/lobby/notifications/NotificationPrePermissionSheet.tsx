/*
 * Shows a dialog with a title, a description, a list of points and two buttons, and reports the
 * player's choice to the parent. It keeps no state: `open` decides whether it is shown, and the
 * callbacks neither close it nor request a permission by themselves. Texts come from the defaults,
 * overlaid with those that the parent passes.
 */
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import '../../shell/styles/reading.css'
import './NotificationPrePermissionSheet.css'

type PrePermissionCopy = {
  readonly title: string
  readonly description: string
  readonly bullets: readonly string[]
  readonly enableLabel: string
  readonly deferLabel: string
}

const PRE_PERMISSION_COPY: PrePermissionCopy = Object.freeze({
  title: 'Stay in the game',
  description:
    "Get a gentle nudge when it's your turn, when a friend opens a private table, or when your daily coins are ready. Nothing else.",
  bullets: [
    'Silent while your phone is set to “Do not disturb”.',
    'You stay in control: turn it off anytime in Settings.',
  ],
  enableLabel: 'Enable notifications',
  deferLabel: 'Maybe later',
})

type NotificationPrePermissionSheetProps = {
  open: boolean
  /**
   * Texts that replace the defaults one by one. A replaced `bullets` replaces the whole list, and
   * its entries must differ, because each text serves as a React key.
   */
  copy?: Partial<PrePermissionCopy>
  /**
   * Also the prefix of the heading's element id, which names the dialog for screen readers. Two
   * sheets on one page therefore need different values.
   */
  testId?: string
  onEnable: () => void
  onDefer: () => void
}

/**
 * Explains what notifications are for, before the phone shows its own permission dialog. The parent closes the sheet.
 */
export function NotificationPrePermissionSheet({
  open,
  copy,
  testId = 'notification-pre-permission-sheet',
  onEnable,
  onDefer,
}: NotificationPrePermissionSheetProps) {
  if (!open) return null
  // A text that is left out keeps its default, but a key that is present with the value
  // `undefined` would overwrite it.
  const { title, description, bullets, enableLabel, deferLabel } = { ...PRE_PERMISSION_COPY, ...copy }
  // Dismissing the dialog counts as "Maybe later", so each way out of the sheet reaches one of the
  // two callbacks.
  return (
    <Dialog className="push-sheet" labelledBy={`${testId}-title`} testId={testId} onDismiss={onDefer}>
      <div className="v-sheet v-reading push-sheet-card" data-testid={`${testId}-card`}>
        <span className="push-sheet-bell" aria-hidden="true">
          🔔
        </span>
        <h2 id={`${testId}-title`}>{title}</h2>
        <p>{description}</p>
        <ul>
          {bullets.map((bullet) => (
            <li key={bullet}>{bullet}</li>
          ))}
        </ul>
        <div className="push-sheet-buttons">
          <Button data-testid={`${testId}-defer`} onClick={onDefer}>
            {deferLabel}
          </Button>
          <Button tone="gold" data-testid={`${testId}-enable`} onClick={onEnable}>
            {enableLabel}
          </Button>
        </div>
        <small>
          We never share notifications with anyone else. Tap Enable to continue — your device will show a system prompt
          next.
        </small>
      </div>
    </Dialog>
  )
}
