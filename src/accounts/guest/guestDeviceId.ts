import { readText, removeText, writeText } from '../../shell/storage/storage'

const KEY = 'velmora304.guestDeviceId.v1'
const PROBE_KEY = '__velmora304_probe__'

export type DeviceIdStorage = { read: (key: string) => string | null; write: (key: string, value: string) => void }

export const isValidGuestDeviceId = (value: unknown): value is string =>
  typeof value === 'string' && value.length >= 16 && value.length <= 128

/** Returns a version 4 UUID. `crypto.randomUUID` exists only on pages with HTTPS, so there is a fallback. */
export function generateDeviceUuid(): string {
  try {
    const uuid = crypto.randomUUID()
    if (uuid.length === 36) return uuid
  } catch {
    // Without `randomUUID`, the id is built from random bytes below.
  }
  const bytes = new Uint8Array(16)
  try {
    crypto.getRandomValues(bytes)
  } catch {
    for (let i = 0; i < bytes.length; i++) bytes[i] = Math.floor(Math.random() * 256)
  }
  bytes[6] = (bytes[6]! & 0x0f) | 0x40
  bytes[8] = (bytes[8]! & 0x3f) | 0x80
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return hex.replace(/^(.{8})(.{4})(.{4})(.{4})/, '$1-$2-$3-$4-')
}

function localStorageAdapter(): DeviceIdStorage | undefined {
  if (!writeText(PROBE_KEY, '1')) return undefined
  removeText(PROBE_KEY)
  return { read: readText, write: writeText }
}

let cachedDeviceId: string | undefined

/**
 * Returns the id by which online tables recognise this device. It stays the same until the browser's storage is
 * cleared.
 */
export function getGuestDeviceId(storage: DeviceIdStorage | undefined = localStorageAdapter()): string {
  if (cachedDeviceId) return cachedDeviceId
  const stored = storage?.read(KEY)
  if (isValidGuestDeviceId(stored)) {
    cachedDeviceId = stored
    return stored
  }
  cachedDeviceId = generateDeviceUuid()
  try {
    storage?.write(KEY, cachedDeviceId)
  } catch {
    // If the storage is blocked, the id is valid only until the page is closed.
  }
  return cachedDeviceId
}
