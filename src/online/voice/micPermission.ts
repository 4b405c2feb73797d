import { isNativeRuntime } from '../../shell/device/bridge'
import { nativeMethodsOf } from '../../shell/device/nativeMethodsOf'

const PLUGIN = 'Velmora304MicPermission'
const STATES = ['granted', 'denied', 'prompt', 'unavailable'] as const

export type NativeMicPermission = (typeof STATES)[number]

type PermissionResult = Promise<{ state?: unknown } | undefined>
type MicPermissionPlugin = {
  check(): PermissionResult
  request(): PermissionResult
  openSettings?: () => PermissionResult
}

export const isNativeMicPlatform = isNativeRuntime

let registered: Promise<Required<MicPermissionPlugin>> | undefined

/** Returns the phone app's plugin for microphone access, if the app has one. */
async function getMicPermissionPlugin(): Promise<MicPermissionPlugin | null> {
  if (!isNativeMicPlatform()) return null
  const methods = nativeMethodsOf(PLUGIN)
  if (!methods.includes('check') || !methods.includes('request')) return null
  registered ??= import('@capacitor/core').then(({ registerPlugin }) => {
    const plugin = registerPlugin<Required<MicPermissionPlugin>>(PLUGIN)
    // Returned as a plain object: the plugin's proxy has a `then` method, so `await` would treat it as a promise.
    return {
      check: () => plugin.check(),
      request: () => plugin.request(),
      openSettings: () => plugin.openSettings(),
    }
  })
  const { openSettings, ...plugin } = await registered
  return methods.includes('openSettings') ? { ...plugin, openSettings } : plugin
}

/** True if the microphone can be opened without asking the player. Never throws. */
export async function isMicPermissionGranted(): Promise<boolean> {
  try {
    const result = isNativeMicPlatform()
      ? await (await getMicPermissionPlugin())?.check()
      : await navigator.permissions.query({ name: 'microphone' as PermissionName })
    return result?.state === 'granted'
  } catch {
    // Some browsers do not know this permission.
    return false
  }
}

/**
 * Requests microphone access from the phone. Browsers ask the player themselves when recording starts, so the result is
 * `granted` there. Never throws.
 */
export async function requestNativeMicPermission(): Promise<NativeMicPermission> {
  if (!isNativeMicPlatform()) return 'granted'
  try {
    const result = await (await getMicPermissionPlugin())?.request()
    return STATES.find((state) => state === result?.state) ?? 'unavailable'
  } catch {
    return 'unavailable'
  }
}

/** Opens the app's page in the phone's settings. Never throws. */
export async function openNativeMicSettings(): Promise<'opened' | 'unavailable'> {
  try {
    const result = await (await getMicPermissionPlugin())?.openSettings?.()
    return result?.state === 'opened' ? 'opened' : 'unavailable'
  } catch {
    return 'unavailable'
  }
}
