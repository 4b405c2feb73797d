/*
 * Asks the user for one photo and returns it as a `File`, through the Capacitor camera in the
 * phone app and through a temporary file input elsewhere. Both ways end in the same result type,
 * so cancelling, a denied permission or an unreadable photo arrives as a reason and not as an
 * exception. The native way receives a data URL, which `dataUrlToFile` turns into a file.
 */
import { isPhoneApp } from '../../shell/device/bridge'
import { thrownMessage } from '../../shell/texts/thrownMessage'
import { AVATAR_FILE_INPUT_ACCEPT } from './validateAvatarFile'

export type AvatarPhotoSource = 'camera' | 'gallery'
export type AvatarPickFailure = 'CANCELED' | 'PERMISSION_DENIED' | 'DECODE_FAILED' | 'UNSUPPORTED' | 'UNKNOWN'
export type AvatarPickResult =
  { ok: true; file: File; source: AvatarPhotoSource } | { ok: false; reason: AvatarPickFailure; message: string }

const failed = (reason: AvatarPickFailure, message: string): AvatarPickResult => ({ ok: false, reason, message })

export const pickAvatarPhoto = (source: AvatarPhotoSource): Promise<AvatarPickResult> =>
  isPhoneApp() ? pickPhotoNative(source) : pickPhotoWeb(source)

/** Returns a photo from the phone's camera or photo library. */
async function pickPhotoNative(source: AvatarPhotoSource): Promise<AvatarPickResult> {
  try {
    // Loaded on demand, so the browser path does not need the plugin. Inside the `try`, a failed
    // load also becomes a result.
    const { Camera, CameraResultType, CameraSource } = await import('@capacitor/camera')
    const photo = await Camera.getPhoto({
      quality: 92,
      allowEditing: false,
      resultType: CameraResultType.DataUrl,
      source: source === 'camera' ? CameraSource.Camera : CameraSource.Photos,
      promptLabelHeader: 'Profile photo',
      promptLabelPhoto: 'Choose from Gallery',
      promptLabelPicture: 'Take Photo',
      width: 1600,
      height: 1600,
      correctOrientation: true,
    })
    if (!photo?.dataUrl) return failed('CANCELED', 'No photo was selected.')
    const file = dataUrlToFile(photo.dataUrl, `photo-${Date.now()}.${photo.format || 'jpg'}`)
    return file ? { ok: true, file, source } : failed('DECODE_FAILED', 'Could not read the photo from the picker.')
  } catch (thrown) {
    const message = thrownMessage(thrown, 'Unknown picker error.')
    // The plugin reports cancelling as an exception, so the text decides. Cancelling is tested
    // first: a message with both "cancelled" and "permission" counts as `CANCELED`.
    if (/cancel|dismiss/i.test(message)) return failed('CANCELED', message)
    if (/denied|permission|not authorized|not granted/i.test(message)) return failed('PERMISSION_DENIED', message)
    return failed('UNKNOWN', message)
  }
}

export function dataUrlToFile(dataUrl: string, name: string): File | undefined {
  // The `s` flag lets the data contain line breaks. A further parameter before `;base64`, such as
  // a charset, makes the match fail.
  const [, type, data] = /^data:([^;]+);base64,(.*)$/s.exec(dataUrl) ?? []
  if (!type || data === undefined) return undefined
  try {
    // `atob` returns one character per byte, so each character code is between 0 and 255.
    const bytes = Uint8Array.from(atob(data), (character) => character.charCodeAt(0))
    return new File([bytes], name, { type, lastModified: Date.now() })
  } catch {
    return undefined
  }
}

/** Returns a photo from the browser's file dialog, which can open the camera on phones. */
async function pickPhotoWeb(source: AvatarPhotoSource): Promise<AvatarPickResult> {
  if (typeof document === 'undefined')
    return failed('UNSUPPORTED', 'Image picker is not available in this environment.')
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = AVATAR_FILE_INPUT_ACCEPT
  if (source === 'camera') input.setAttribute('capture', 'user')
  input.tabIndex = -1
  // Stays on the page if an older browser does not report that the dialog was closed.
  input.setAttribute('aria-hidden', 'true')
  input.style.cssText = 'position: fixed; left: -9999px; opacity: 0'
  document.body.append(input)
  try {
    return await new Promise<AvatarPickResult>((resolve) => {
      // The handlers are set before `click()`, and whichever fires first settles the promise.
      input.onchange = () => {
        const file = input.files?.[0]
        resolve(file ? { ok: true, file, source } : failed('CANCELED', 'No file picked.'))
      }
      input.oncancel = () => resolve(failed('CANCELED', 'No file picked.'))
      input.click()
    })
  } finally {
    input.remove()
  }
}
