import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { Notice } from '../../shell/controls/Notice'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { CropSlider } from './CropSlider'
import { CANNOT_OPEN, CropView, ZOOM } from './CropView'
import { type AvatarCropArea, renderCroppedAvatar } from './renderCroppedAvatar'
import { useObjectUrl } from './useObjectUrl'
import './AvatarCropModal.css'

type AvatarCropModalProps = {
  file: File
  /** Called with the cropped photo. The parent must then close the dialog. */
  onSave: (file: File) => void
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
  const [zoom, setZoom] = useState(1)
  const [rotation, setRotation] = useState(0)
  const [area, setArea] = useState<AvatarCropArea>()
  const [saving, setSaving] = useState(false)
  const [problem, setProblem] = useState('')
  const error = problem || (failed ? CANNOT_OPEN : '')
  const isResting = saving || Boolean(error)

  async function save() {
    if (!area || !url) return
    setSaving(true)
    setProblem('')
    try {
      onSave(await renderCroppedAvatar(url, area, rotation, `avatar-${Date.now()}`))
    } catch (thrown) {
      setSaving(false)
      setProblem(thrownMessage(thrown, 'Could not save the cropped photo.'))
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
          onArea={setArea}
          onProblem={setProblem}
        />
        <footer>
          {error && (
            <Notice tone="danger" data-testid="avatar-crop-error">
              {error}
            </Notice>
          )}
          <CropSlider
            label="Zoom"
            {...ZOOM}
            step={0.01}
            value={zoom}
            disabled={isResting}
            testId="avatar-crop-zoom"
            onChange={setZoom}
          />
          <CropSlider
            label="Rotate"
            min={-180}
            max={180}
            step={5}
            value={rotation}
            disabled={isResting}
            testId="avatar-crop-rotation"
            onChange={setRotation}
          />
        </footer>
      </div>
    </Dialog>
  )
}
