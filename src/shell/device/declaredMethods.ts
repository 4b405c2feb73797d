import { isRecord } from '../backend/backend'

/**
 * The methods that the phone app offers under a plugin's name. The plugin object itself cannot tell: it answers to
 * every name, and fails only when it is called.
 */
export function declaredMethods(plugin: string): readonly string[] {
  const bridge: unknown = typeof window === 'undefined' ? undefined : Reflect.get(window, 'Capacitor')
  const headers = isRecord(bridge) && Array.isArray(bridge.PluginHeaders) ? bridge.PluginHeaders.filter(isRecord) : []
  const methods = headers.find(({ name }) => name === plugin)?.methods
  return Array.isArray(methods) ? methods.filter(isRecord).map(({ name }) => String(name)) : []
}
