import { useEffect, useRef, useState } from 'react'
import type Cropper from 'react-easy-crop'
import type { MediaSize } from 'react-easy-crop'
import type { AvatarCropArea } from './renderCroppedAvatar'

const LOAD_ERROR_TEXT = 'No connection. Check your network and try again.'
export const OPEN_ERROR_TEXT = 'Could not open the photo for cropping.'
export const ZOOM_RANGE = { min: 1, max: 4 }

type CropViewProps = {
  /** Local URL of the photo. Empty until the URL has been created. */
  url: string
  zoom: number
  rotation: number
  /** True if the photo cannot be displayed. The dialog shows the error. */
  isBroken: boolean
  onZoom: (zoom: number) => void
  onRotation: (rotation: number) => void
  /** Reports the visible area of the photo. */
  onAreaChange: (area: AvatarCropArea) => void
  onProblem: (text: string) => void
}

/** The photo behind a round crop area. Touch gestures move and zoom it. */
export function CropView({
  url,
  zoom,
  rotation,
  isBroken,
  onZoom,
  onRotation,
  onAreaChange,
  onProblem,
}: CropViewProps) {
  const [PhotoCropper, setPhotoCropper] = useState<typeof Cropper>()
  const view = useRef<HTMLDivElement>(null)
  const [objectFit, setObjectFit] = useState<'contain' | 'horizontal-cover' | 'vertical-cover'>('contain')
  const [position, setPosition] = useState({ x: 0, y: 0 })

  useEffect(() => {
    import('react-easy-crop')
      .then((module) => setPhotoCropper(() => module.default))
      .catch(() => onProblem(LOAD_ERROR_TEXT))
  }, [onProblem])

  /** Enlarges small photos until they fill the view, which the cropping library does not do. */
  function fillView({ naturalWidth, naturalHeight }: MediaSize) {
    const { clientWidth = 1, clientHeight = 1 } = view.current ?? {}
    setObjectFit(naturalWidth / naturalHeight > clientWidth / clientHeight ? 'horizontal-cover' : 'vertical-cover')
  }

  return (
    <div ref={view} className="avatar-crop-view">
      {url && PhotoCropper && !isBroken ? (
        <PhotoCropper
          image={url}
          crop={position}
          zoom={zoom}
          rotation={rotation}
          aspect={1}
          cropShape="round"
          showGrid={false}
          objectFit={objectFit}
          onMediaLoaded={fillView}
          minZoom={ZOOM_RANGE.min}
          maxZoom={ZOOM_RANGE.max}
          zoomSpeed={0.4}
          classes={{ cropAreaClassName: 'avatar-crop-window', mediaClassName: 'avatar-crop-photo' }}
          mediaProps={{ onError: () => onProblem(OPEN_ERROR_TEXT) }}
          onCropChange={setPosition}
          onZoomChange={onZoom}
          onRotationChange={onRotation}
          onCropComplete={(_, pixels) => onAreaChange(pixels)}
        />
      ) : (
        !isBroken && <p>Loading photo…</p>
      )}
    </div>
  )
}
