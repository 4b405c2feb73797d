import {
  AVATAR_JPEG_QUALITIES,
  AVATAR_MIME_TYPE,
  AVATAR_OUTPUT_SIZE,
  AVATAR_TARGET_BYTES,
  encodeCanvasJpeg,
  loadImage,
} from './processAvatarImage'

/** The selected area, in pixels of the rotated photo's bounding box. */
export type AvatarCropArea = { x: number; y: number; width: number; height: number }

/** Returns the size of a rotated photo's bounding box. */
export function rotatedBox(width: number, height: number, degrees: number) {
  const angle = (degrees * Math.PI) / 180
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  // Compensates for rounding errors of sine and cosine, which would cost a pixel.
  const roundDown = (length: number) => Math.floor(length + 1e-6)
  return { width: roundDown(width * cos + height * sin), height: roundDown(width * sin + height * cos) }
}

/** Returns the selected area of the rotated photo as a square JPEG file. */
export async function renderCroppedAvatar(
  imageUrl: string,
  area: AvatarCropArea,
  rotationDegrees: number,
  baseName: string,
): Promise<File> {
  const image = await loadImage(imageUrl, 'Could not decode the photo.')
  const { naturalWidth: width, naturalHeight: height } = image
  const box = rotatedBox(width, height, rotationDegrees)
  const canvas = document.createElement('canvas')
  canvas.width = AVATAR_OUTPUT_SIZE
  canvas.height = AVATAR_OUTPUT_SIZE
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Canvas 2D context unavailable.')

  // Rotates and crops in one step, because a canvas for the whole rotated photo would exceed the limits of phones.
  context.imageSmoothingEnabled = true
  context.imageSmoothingQuality = 'high'
  context.scale(AVATAR_OUTPUT_SIZE / area.width, AVATAR_OUTPUT_SIZE / area.height)
  context.translate(box.width / 2 - area.x, box.height / 2 - area.y)
  context.rotate((rotationDegrees * Math.PI) / 180)
  context.fillStyle = '#fff'
  context.fillRect(-width / 2, -height / 2, width, height)
  context.drawImage(image, -width / 2, -height / 2)

  let blob: Blob | undefined
  for (const quality of AVATAR_JPEG_QUALITIES) {
    blob = await encodeCanvasJpeg(canvas, quality).catch(() => undefined)
    if (blob && blob.size <= AVATAR_TARGET_BYTES) break
  }
  if (!blob) throw new Error('Could not encode the cropped photo.')
  return new File([blob], `${baseName}.jpg`, { type: AVATAR_MIME_TYPE, lastModified: Date.now() })
}
