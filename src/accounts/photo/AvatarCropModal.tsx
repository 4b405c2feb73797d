import { useEffect, useRef, useState } from 'react'
import type Cropper from 'react-easy-crop'
import type { MediaSize } from 'react-easy-crop'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { type AvatarCropArea, renderCroppedAvatar } from './renderCroppedAvatar'
import { useObjectUrl } from './useObjectUrl'
import './AvatarCropModal.css'
import { Notice } from '../../shell/controls/Notice'

type AvatarCropModalProps = {
  file: File
  /** The host then closes the dialog. */
  onSave: (file: File) => void
  onCancel: () => void
  title?: string
  testId?: string
}

const CANNOT_OPEN = 'Could not open the photo for cropping.'
const CANNOT_LOAD = 'No connection. Check your network and try again.'

/** Frames a photo: a round window over it, moved, scaled and turned. */
export function AvatarCropModal({
  file,
  onSave,
  onCancel,
  title = 'Move and scale',
  testId = 'avatar-crop-modal',
}: AvatarCropModalProps) {
  const { url, failed } = useObjectUrl(file)
  const [CropView, setCropView] = useState<typeof Cropper>()
  const view = useRef<HTMLDivElement>(null)
  const [fit, setFit] = useState<'contain' | 'horizontal-cover' | 'vertical-cover'>('contain')
  const [position, setPosition] = useState({ x: 0, y: 0 })
  const [zoom, setZoom] = useState(1)
  const [rotation, setRotation] = useState(0)
  const [area, setArea] = useState<AvatarCropArea>()
  const [saving, setSaving] = useState(false)
  const [problem, setProblem] = useState('')
  const error = problem || (failed ? CANNOT_OPEN : '')

  useEffect(() => {
    import('react-easy-crop').then(
      (module) => setCropView(() => module.default),
      () => setProblem(CANNOT_LOAD),
    )
  }, [])

  /** Left alone, a photo smaller than the view stays as small as it is. */
  function fill({ naturalWidth, naturalHeight }: MediaSize) {
    const { clientWidth = 1, clientHeight = 1 } = view.current ?? {}
    setFit(naturalWidth / naturalHeight > clientWidth / clientHeight ? 'horizontal-cover' : 'vertical-cover')
  }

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
        <div ref={view} className="avatar-crop-view">
          {url && CropView && !error ? (
            <CropView
              image={url}
              crop={position}
              zoom={zoom}
              rotation={rotation}
              aspect={1}
              cropShape="round"
              showGrid={false}
              objectFit={fit}
              onMediaLoaded={fill}
              minZoom={1}
              maxZoom={4}
              zoomSpeed={0.4}
              classes={{ cropAreaClassName: 'avatar-crop-window', mediaClassName: 'avatar-crop-photo' }}
              mediaProps={{ onError: () => setProblem(CANNOT_OPEN) }}
              onCropChange={setPosition}
              onZoomChange={setZoom}
              onRotationChange={setRotation}
              onCropComplete={(_, pixels) => setArea(pixels)}
            />
          ) : (
            !error && <p>Loading photo…</p>
          )}
        </div>
        <footer>
          {error && (
            <Notice tone="danger" data-testid="avatar-crop-error">
              {error}
            </Notice>
          )}
          <label>
            Zoom
            <input
              type="range"
              min={1}
              max={4}
              step={0.01}
              value={zoom}
              disabled={saving || Boolean(error)}
              data-testid="avatar-crop-zoom"
              onChange={(event) => setZoom(event.currentTarget.valueAsNumber)}
            />
          </label>
          <label>
            Rotate
            <input
              type="range"
              min={-180}
              max={180}
              step={5}
              value={rotation}
              disabled={saving || Boolean(error)}
              data-testid="avatar-crop-rotation"
              onChange={(event) => setRotation(event.currentTarget.valueAsNumber)}
            />
          </label>
        </footer>
      </div>
    </Dialog>
  )
}
