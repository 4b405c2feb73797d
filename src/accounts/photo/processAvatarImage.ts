/**
 * Turns a photo into a JPEG of limited dimensions that aims at a target file size.
 * `processAvatarImage` decodes the file through a temporary URL, draws it once on a scaled canvas
 * and encodes that canvas again at falling qualities. The constants, `loadImage` and
 * `encodeCanvasJpeg` are shared with the crop renderer, so both follow the same limits.
 */
export const AVATAR_OUTPUT_SIZE = 1024
export const AVATAR_TARGET_BYTES = 2 * 1024 * 1024
export const AVATAR_MIME_TYPE = 'image/jpeg'
export const AVATAR_JPEG_QUALITIES = [0.95, 0.92, 0.88, 0.85] as const

export type ProcessedAvatarImage = {
  blob: Blob
  width: number
  height: number
  bytes: number
  mimeType: typeof AVATAR_MIME_TYPE
}

type ProcessOptions = {
  maxDimension?: number
  targetBytes?: number
  /** Lower JPEG qualities, for photos that are still larger than `targetBytes`. */
  extraQualities?: readonly number[]
}

async function decodeImageFile(file: Blob): Promise<HTMLImageElement> {
  if (typeof window === 'undefined' || typeof Image === 'undefined' || !URL.createObjectURL)
    throw new Error('Image processing is not available in this environment')
  // The URL keeps the file's data reachable until it is revoked, so this happens after loading has
  // succeeded or failed.
  const url = URL.createObjectURL(file)
  try {
    return await loadImage(url, 'Could not decode the selected image. Pick a different photo.')
  } finally {
    URL.revokeObjectURL(url)
  }
}

export function loadImage(url: string, errorText: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const image = new Image()
    // Without this, an image from another origin would taint the canvas and `toBlob` would throw.
    // It has to be set before `src`, which starts the request.
    image.crossOrigin = 'anonymous'
    image.onload = () => resolve(image)
    image.onerror = () => reject(new Error(errorText))
    image.src = url
  })
}

/** Scales a size down until its longer side fits `limit`. Smaller images are not changed. */
export function fitWithin(width: number, height: number, limit: number) {
  const ratio = Math.min(1, limit / Math.max(width, height))
  // The lower bound keeps very narrow photos at least one pixel wide.
  const scaleSide = (side: number) => Math.max(1, Math.min(side, Math.round(side * ratio)))
  return { width: scaleSide(width), height: scaleSide(height) }
}

function scaleImageToCanvas(image: HTMLImageElement, maxDimension: number): HTMLCanvasElement {
  const width = image.naturalWidth || image.width
  const height = image.naturalHeight || image.height
  if (width <= 0 || height <= 0) throw new Error('Image has invalid dimensions. Pick a different photo.')
  const canvas = document.createElement('canvas')
  // Resizing a canvas resets its drawing state, so the size is set before smoothing and fill
  // colour.
  Object.assign(canvas, fitWithin(width, height, maxDimension))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Could not prepare the image. Try a different photo.')
  context.imageSmoothingQuality = 'high'
  // JPEG has no transparency; transparent areas would become black.
  context.fillStyle = '#fff'
  context.fillRect(0, 0, canvas.width, canvas.height)
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  return canvas
}

export function encodeCanvasJpeg(canvas: HTMLCanvasElement, quality: number): Promise<Blob> {
  return new Promise((resolve, reject) => {
    // `toBlob` reports failure by passing null instead of throwing.
    canvas.toBlob(
      (blob) => (blob?.size ? resolve(blob) : reject(new Error('Could not encode the image. Try a different photo.'))),
      AVATAR_MIME_TYPE,
      quality,
    )
  })
}

/**
 * Decodes, scales and compresses a photo. Lowers the JPEG quality until the file is small enough or the lowest quality
 * is reached.
 */
export async function processAvatarImage(
  file: Blob,
  { maxDimension, targetBytes, extraQualities = [] }: ProcessOptions = {},
): Promise<ProcessedAvatarImage> {
  // A missing or zero option falls back to the default; smaller values are raised to 64 pixels.
  const limit = Math.max(64, maxDimension || AVATAR_OUTPUT_SIZE)
  const target = Math.max(50 * 1024, targetBytes || AVATAR_TARGET_BYTES)
  const canvas = scaleImageToCanvas(await decodeImageFile(file), limit)
  const [firstQuality, ...lowerQualities] = AVATAR_JPEG_QUALITIES
  let smallest = await encodeCanvasJpeg(canvas, firstQuality)
  for (const quality of [...lowerQualities, ...extraQualities]) {
    // With a target of 51,200 bytes and results of 80,000, 60,000 and 45,000, encoding stops after
    // the third quality. If no result fits, the smallest is returned although it exceeds the
    // target.
    if (smallest.size <= target) break
    const blob = await encodeCanvasJpeg(canvas, quality)
    if (blob.size < smallest.size) smallest = blob
  }
  return {
    blob: smallest,
    width: canvas.width,
    height: canvas.height,
    bytes: smallest.size,
    mimeType: AVATAR_MIME_TYPE,
  }
}
