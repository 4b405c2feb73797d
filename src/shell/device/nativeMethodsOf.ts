import { isRecord } from '../backend/backend'

/**
 * Returns the native methods of a plugin. The plugin object itself cannot be checked: it is a proxy that accepts every
 * method name and fails only when called.
 */
export function nativeMethodsOf(plugin: string): readonly string[] {
  const bridge: unknown = typeof window === 'undefined' ? undefined : Reflect.get(window, 'Capacitor')
  const headers = isRecord(bridge) && Array.isArray(bridge.PluginHeaders) ? bridge.PluginHeaders.filter(isRecord) : []
  const methods = headers.find(({ name }) => name === plugin)?.methods
  return Array.isArray(methods) ? methods.filter(isRecord).map(({ name }) => String(name)) : []
}
