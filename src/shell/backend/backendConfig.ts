export type BackendConfig = { url: string; anonKey: string }
export type BackendSettings = { url?: string; anonKey?: string; publishableKey?: string }

// Placeholder values from .env.example, which are rejected.
const PLACEHOLDER_URL = 'https://your-project-ref.supabase.co'
const PLACEHOLDER_KEY = 'eyJhbGciOiJIUzI1NiJ9.YOUR_PROJECT_PAYLOAD.YOUR_PROJECT_SIGNATURE'

function readBuildEnv(): BackendSettings {
  return {
    url: import.meta.env.VITE_BACKEND_URL,
    anonKey: import.meta.env.VITE_BACKEND_ANON_KEY,
    publishableKey: import.meta.env.VITE_BACKEND_PUBLISHABLE_KEY,
  }
}

/** A local build uses the backend under its own origin. */
function localConfig(): BackendConfig | undefined {
  if (import.meta.env.VITE_LOCAL_BACKEND !== '1' || typeof window === 'undefined') return undefined
  return { url: `${window.location.origin}/backend`, anonKey: 'local' }
}

function readBackendConfig(settings: BackendSettings = readBuildEnv()): BackendConfig {
  const url = (settings.url ?? '').trim().replace(/\/+$/, '')
  const anonKey = (settings.publishableKey ?? settings.anonKey ?? '').trim()
  const hint = 'Add it to .env.local (never commit). See .env.example for the expected shape.'
  if (!url) throw new Error(`VITE_BACKEND_URL is not set. ${hint}`)
  if (url === PLACEHOLDER_URL)
    throw new Error(
      'VITE_BACKEND_URL is still the .env.example placeholder. Replace with your real Supabase project URL in .env.local.',
    )
  if (!url.startsWith('https://')) throw new Error(`VITE_BACKEND_URL must start with "https://". Got: ${url}`)
  if (!anonKey) throw new Error(`VITE_BACKEND_PUBLISHABLE_KEY (or legacy VITE_BACKEND_ANON_KEY) is not set. ${hint}`)
  if (anonKey === PLACEHOLDER_KEY)
    throw new Error(
      'Supabase publishable/anon key is still the .env.example placeholder. Replace with your real key in .env.local.',
    )
  return { url, anonKey }
}

/** Returns the client's settings. Throws an error that explains how to fix an invalid configuration. */
export const resolveBackendConfig = (settings?: BackendSettings) =>
  (settings ? undefined : localConfig()) ?? readBackendConfig(settings)

export function isSupabaseConfigured(settings?: BackendSettings): boolean {
  try {
    resolveBackendConfig(settings)
    return true
  } catch {
    return false
  }
}
