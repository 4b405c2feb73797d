/*
 * Asks for the source of a new profile photo, opens the matching picker and hands the file to the
 * parent. While a picker is open, busy holds its source and disables the controls of the sheet.
 * Each attempt ends in a result object, even if the picker throws, and a failed one is turned into
 * a status text. In a browser, an effect also ends the busy state when the player returns to the
 * page without a reported result.
 */
import { useEffect, useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { isPhoneApp } from '../../shell/device/bridge'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { type AvatarPhotoSource, type AvatarPickResult, pickAvatarPhoto } from './pickAvatarPhoto'
import './AvatarSourceSheet.css'
import '../../shell/controls/layout.css'

type AvatarSourceSheetProps = {
  open: boolean
  /**
   * Shows the row that removes the photo. ProfilePhotoDialogs sets it only if a photo is stored.
   */
  canRemove: boolean
  /**
   * Receives the source too, so the parent can tell a camera photo from a gallery photo.
   */
  onFilePicked: (file: File, source: AvatarPhotoSource) => void
  onRemove: () => void
  onClose: () => void
  testId?: string
}

/**
 * Presses within this time can be part of the double click that opened the file dialog. A later one shows that the dialog
 * was closed.
 */
const DOUBLE_CLICK_MS = 1000

/** A dialog that asks whether to use the camera or an existing photo. */
export function AvatarSourceSheet({ open, ...sheet }: AvatarSourceSheetProps) {
  // Closing unmounts the sheet, so it opens again without an old status text or busy state.
  return open ? <OpenSheet {...sheet} /> : null
}

function OpenSheet({
  canRemove,
  onFilePicked,
  onRemove,
  onClose,
  testId = 'avatar-source-sheet',
}: Omit<AvatarSourceSheetProps, 'open'>) {
  // The source whose picker is open. Only its row shows "Opening…", but the other rows and buttons
  // are disabled as well.
  const [busy, setBusy] = useState<AvatarPhotoSource>()
  const [status, setStatus] = useState('')

  // Chrome before 113 and Safari before 16.4 do not report that the file dialog was closed without a photo. When the
  // player uses the page again, it must have been closed. A selected photo can arrive later, and `pick` still handles it.
  useEffect(() => {
    // In the phone app no listeners are added, so there the busy state lasts until the picker
    // returns.
    if (!busy || isPhoneApp()) return
    const returned = new AbortController()
    // A press 300 ms after opening finds no listener and changes nothing. One after 1500 ms clears
    // busy and makes the rows usable again.
    const timer = setTimeout(() => {
      for (const event of ['focus', 'pointerdown', 'keydown'])
        window.addEventListener(event, () => setBusy(undefined), { signal: returned.signal })
    }, DOUBLE_CLICK_MS)
    return () => {
      // The timer must be stopped as well as the listeners. If the picker answers within the first
      // second, the listeners have not been added yet and would otherwise appear later.
      clearTimeout(timer)
      // One signal removes the three listeners together, whichever of them fired.
      returned.abort()
    }
  }, [busy])

  async function pick(source: AvatarPhotoSource) {
    setBusy(source)
    // Removes the error of the previous attempt while the new picker is open.
    setStatus('')
    // A thrown error becomes a normal failure with the reason UNKNOWN. Without this, the lines
    // below would not run and the sheet could stay busy.
    const result = await pickAvatarPhoto(source).catch(
      (thrown): AvatarPickResult => ({
        ok: false,
        reason: 'UNKNOWN',
        message: thrownMessage(thrown, 'Picker failed.'),
      }),
    )
    // Clears busy before the result is handled, so the sheet is usable again after a failure.
    setBusy(undefined)
    if (result.ok) onFilePicked(result.file, source)
    else setStatus(pickerStatus(result, source))
  }

  const renderRow = (source: AvatarPhotoSource, icon: string, label: string, detail: string) => (
    <button
      type="button"
      className="v-row avatar-source-row"
      data-testid={`avatar-source-${source}`}
      aria-label={label}
      aria-busy={busy === source}
      disabled={Boolean(busy)}
      onClick={() => pick(source)}
    >
      <RowIcon path={icon} />
      <span>
        {label}
        <small>{detail}</small>
      </span>
      {busy === source && <em>Opening…</em>}
    </button>
  )

  return (
    <Dialog
      className="avatar-source"
      label="Change profile photo"
      testId={testId}
      busy={Boolean(busy)}
      onDismiss={onClose}
    >
      <button
        type="button"
        className="avatar-source-backdrop"
        data-testid="avatar-source-sheet-backdrop"
        aria-label="Close"
        tabIndex={-1}
        disabled={Boolean(busy)}
        onClick={onClose}
      />
      <div className="v-sheet avatar-source-sheet">
        <i className="avatar-source-grab" aria-hidden="true" />
        <h2 className="v-heading">Profile photo</h2>
        {renderRow('camera', CAMERA_ICON, 'Take photo', isPhoneApp() ? 'Open the camera' : 'Use device camera')}
        {renderRow('gallery', GALLERY_ICON, 'Choose from gallery', 'Pick a photo from your phone')}
        {canRemove && (
          <button
            type="button"
            className="v-row avatar-source-row is-removal"
            data-testid="avatar-source-remove"
            aria-label="Remove photo"
            disabled={Boolean(busy)}
            onClick={onRemove}
          >
            <RowIcon path={BIN_ICON} />
            <span>
              Remove photo
              <small>Back to your initial monogram</small>
            </span>
          </button>
        )}
        {status && (
          <p
            className="v-notice"
            data-tone="danger"
            data-testid="avatar-source-status"
            role="status"
            aria-live="polite"
          >
            {status}
          </p>
        )}
        <Button data-testid="avatar-source-cancel" disabled={Boolean(busy)} onClick={onClose}>
          Cancel
        </Button>
      </div>
    </Dialog>
  )
}

/**
 * Chooses the text from the reason alone; the technical message of the result is not shown. The
 * source matters only for a denied permission, where camera and photo library have separate
 * settings.
 */
function pickerStatus({ reason }: Extract<AvatarPickResult, { ok: false }>, source: AvatarPhotoSource): string {
  switch (reason) {
    case 'CANCELED':
      // Closing the picker is not an error. The empty text keeps the status paragraph from being
      // rendered.
      return ''
    case 'PERMISSION_DENIED':
      return source === 'camera'
        ? 'Camera access is off. Enable it in your phone settings to take a new photo.'
        : 'Photo library access is off. Enable it in your phone settings to choose a photo.'
    case 'UNSUPPORTED':
      return "This device can't open the photo picker. Try the file upload on a desktop browser."
    // Includes UNKNOWN, the reason that `pick` assigns to a thrown error.
    default:
      return "Couldn't open the picker. Try again."
  }
}

/**
 * The icon paths are drawn in the 24 by 24 viewBox of RowIcon, so a new icon must use the same
 * coordinates.
 */
const CAMERA_ICON = 'M4 8h3l2-3h6l2 3h3v11H4zM12 16.5a3.5 3.5 0 1 0 0-7 3.5 3.5 0 0 0 0 7z'
const GALLERY_ICON = 'M4 5h16v14H4zM4 16l5-5 4 4 2-2 5 4M15.5 9.5h.01'
const BIN_ICON = 'M5 7h14M10 7V4.5h4V7M7 7l1 12.5h8L17 7M10.5 10.5v6M13.5 10.5v6'

/**
 * Hidden from screen readers because the label of the row already names the action.
 */
const RowIcon = ({ path }: { path: string }) => (
  <svg viewBox="0 0 24 24" aria-hidden="true">
    <path d={path} />
  </svg>
)
