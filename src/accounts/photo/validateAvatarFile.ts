/*
 * Decides whether a picked file may be processed and turns each refusal into a failure with a text
 * for the player. The first check that fails gives the answer, so a huge PDF is reported as not an
 * image and not as too large.
 */
import { type AvatarFailure, avatarFailure } from './avatarTexts'

export const AVATAR_MAX_INPUT_BYTES = 25 * 1024 * 1024
const AVATAR_ACCEPTED_TYPES: readonly string[] = [
  'image/jpeg',
  'image/jpg',
  'image/pjpeg',
  'image/png',
  'image/webp',
  'image/heic',
  'image/heif',
]
/** File types that the file dialog offers. */
export const AVATAR_FILE_INPUT_ACCEPT = 'image/jpeg,image/png,image/webp,image/heic,image/heif'

/** Checks the file's size and declared type, without reading its content. */
export function validateAvatarFile(file: Pick<File, 'size' | 'type'> | null | undefined): { ok: true } | AvatarFailure {
  if (!file) return avatarFailure('EMPTY', 'No image selected. Tap the camera icon and pick a photo.')
  if (!(file.size > 0)) return avatarFailure('EMPTY', 'That file looks empty. Pick another photo and try again.')
  // Lower case lets `IMAGE/PNG` match the list. A file without a declared type fails the next
  // check.
  const type = (file.type ?? '').toLowerCase()
  if (!type.startsWith('image/'))
    return avatarFailure('NOT_AN_IMAGE', "That doesn't look like an image. Pick a JPG, PNG, or WEBP photo.")
  if (!AVATAR_ACCEPTED_TYPES.includes(type))
    return avatarFailure('UNSUPPORTED_TYPE', 'Unsupported image format. Use JPG, PNG, or WEBP.')
  // The limit itself passes: 26,214,400 bytes are accepted, and one byte more is refused with "25
  // MB" in the text.
  if (file.size > AVATAR_MAX_INPUT_BYTES) {
    const megabytes = Math.round((AVATAR_MAX_INPUT_BYTES / 1048576) * 10) / 10
    return avatarFailure('TOO_LARGE', `That photo is too large to process safely. Pick one under ${megabytes} MB.`)
  }
  return { ok: true }
}
