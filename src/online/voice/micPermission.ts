import { isNativeRuntime } from '../../shell/device/bridge'
import { declaredMethods } from '../../shell/device/declaredMethods'

const PLUGIN = 'Velmora304MicPermission'
const STATES = ['granted', 'denied', 'prompt', 'unavailable'] as const

export type NativeMicPermission = (typeof STATES)[number]

type Answer = Promise<{ state?: unknown } | undefined>
type MicPermissionPlugin = { request(): Answer; openSettings?: () => Answer }

export const isNativeMicPlatform = isNativeRuntime

let registered: Promise<Required<MicPermissionPlugin>> | undefined

/** The phone app's own way to the microphone's permission, if this app has one. */
async function getMicPermissionPlugin(): Promise<MicPermissionPlugin | null> {
  if (!isNativeMicPlatform()) return null
  const methods = declaredMethods(PLUGIN)
  if (!methods.includes('check') || !methods.includes('request')) return null
  registered ??= import('@capacitor/core').then(({ registerPlugin }) => {
    const plugin = registerPlugin<Required<MicPermissionPlugin>>(PLUGIN)
    // The plugin itself must not be handed on: a promise would take it for another one, since it answers to `then`.
    return { request: () => plugin.request(), openSettings: () => plugin.openSettings() }
  })
  const { request, openSettings } = await registered
  return methods.includes('openSettings') ? { request, openSettings } : { request }
}

/** In a browser the recording itself asks the player, so nothing stands in its way here. Never throws. */
export async function requestNativeMicPermission(): Promise<NativeMicPermission> {
  if (!isNativeMicPlatform()) return 'granted'
  try {
    const answer = await (await getMicPermissionPlugin())?.request()
    return STATES.find((state) => state === answer?.state) ?? 'unavailable'
  } catch {
    return 'unavailable'
  }
}

/** Opens this app's page in the phone's settings. Never throws. */
export async function openNativeMicSettings(): Promise<'opened' | 'unavailable'> {
  try {
    const answer = await (await getMicPermissionPlugin())?.openSettings?.()
    return answer?.state === 'opened' ? 'opened' : 'unavailable'
  } catch {
    return 'unavailable'
  }
}
