/*
 * Lets the player adjust a photo and passes the cropped result to the parent as a file. Zoom and
 * rotation are held here because both the sliders and the gestures in CropView change them.
 * CropView reports the selected area back, and saving renders that area from the photo's object
 * URL. Loading, cropping and saving problems all end in one error text, which disables Save and
 * the sliders.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { Notice } from '../../shell/controls/Notice'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { CropSlider } from './CropSlider'
import { CropView, OPEN_ERROR_TEXT, ZOOM_RANGE } from './CropView'
import { type AvatarCropArea, renderCroppedAvatar } from './renderCroppedAvatar'
import { useObjectUrl } from './useObjectUrl'
import './AvatarCropModal.css'

type AvatarCropModalProps = {
  file: File
  /** Called with the cropped photo. The parent must then close the dialog. */
  onSave: (file: File) => void
  /**
   * Called by the Cancel button and also when the dialog itself is dismissed.
   */
  onCancel: () => void
  title?: string
  testId?: string
}

/** A dialog in which the player moves, zooms and rotates a photo behind a round crop area. */
export function AvatarCropModal({
  file,
  onSave,
  onCancel,
  title = 'Move and scale',
  testId = 'avatar-crop-modal',
}: AvatarCropModalProps) {
  const { url, failed } = useObjectUrl(file)
  // Starts at the lower end of ZOOM_RANGE, which goes from 1 to 4.
  const [zoom, setZoom] = useState(1)
  const [rotation, setRotation] = useState(0)
  // Undefined until CropView reports an area for the first time. Save stays disabled until then.
  const [area, setArea] = useState<AvatarCropArea>()
  const [saving, setSaving] = useState(false)
  // Also set by CropView through onProblem, for example when the cropping library cannot be
  // loaded.
  const [cropError, setCropError] = useState('')
  // A specific crop error takes precedence over the general text for a file that could not be
  // opened.
  const error = cropError || (failed ? OPEN_ERROR_TEXT : '')
  const isDisabled = saving || Boolean(error)

  async function save() {
    // Without an area or a URL there is nothing to render. The check also narrows both types for
    // the call below.
    if (!area || !url) return
    setSaving(true)
    setCropError('')
    try {
      // After a success, saving stays true, so a second press cannot save again before the parent
      // closes the dialog. An exception thrown by onSave itself also ends in the catch block.
      onSave(await renderCroppedAvatar(url, area, rotation, `avatar-${Date.now()}`))
    } catch (thrown) {
      setSaving(false)
      setCropError(thrownMessage(thrown, 'Could not save the cropped photo.'))
    }
  }

  return (
    <Dialog className="avatar-crop" labelledBy="avatar-crop-title" testId={testId} busy={saving} onDismiss={onCancel}>
      <div className="avatar-crop-screen">
        <header>
          <Button data-testid="avatar-crop-cancel" disabled={saving} onClick={onCancel}>
            Cancel
          </Button>
          <h2 className="v-heading" id="avatar-crop-title">
            {title}
          </h2>
          <Button
            tone="gold"
            data-testid="avatar-crop-save"
            disabled={!area || saving || Boolean(error)}
            onClick={save}
          >
            {saving ? 'Saving…' : 'Save'}
          </Button>
        </header>
        <CropView
          url={url}
          zoom={zoom}
          rotation={rotation}
          isBroken={Boolean(error)}
          onZoom={setZoom}
          onRotation={setRotation}
          onAreaChange={setArea}
          onProblem={setCropError}
        />
        <footer>
          {error && (
            <Notice tone="danger" data-testid="avatar-crop-error">
              {error}
            </Notice>
          )}
          <CropSlider
            label="Zoom"
            {...ZOOM_RANGE}
            step={0.01}
            value={zoom}
            disabled={isDisabled}
            testId="avatar-crop-zoom"
            onChange={setZoom}
          />
          <CropSlider
            label="Rotate"
            min={-180}
            max={180}
            step={5}
            value={rotation}
            disabled={isDisabled}
            testId="avatar-crop-rotation"
            onChange={setRotation}
          />
        </footer>
      </div>
    </Dialog>
  )
}
