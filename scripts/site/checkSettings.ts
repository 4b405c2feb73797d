import type { Plugin } from 'vite'
import { describeWrongKey } from '../../server/describeWrongKey.ts'
import { resolveBackendConfig } from '../../src/shell/backend/backendConfig.ts'
import type { Settings } from './siteFiles.ts'

const KEY_NAMES = ['VITE_BACKEND_PUBLISHABLE_KEY', 'VITE_BACKEND_ANON_KEY']
const BACKEND_NAMES = ['VITE_BACKEND_URL', ...KEY_NAMES]
const HOST_NAMES = ['VITE_MAIN_HOST', 'VITE_SERVER_ADDRESS', 'VITE_KESTANI_HOST', 'VITE_MAKER_HOST']

/** What is wrong on the pages of a hosted backend if one of these settings is missing. */
const WITHOUT_SETTING = {
  VITE_MAIN_HOST: 'Link previews and the phone app cannot find your web site.',
  VITE_SUPPORT_MAIL: 'The legal pages name a sample address for questions.',
}

/** The services of the backend. The dashboard shows their URLs as well. */
const SERVICE_PATH = /\/(rest|auth|storage|realtime|functions|graphql)\/v1.*$/

const isLocal = (settings: Settings) => settings.VITE_LOCAL_BACKEND === '1'
/** Pages without a backend are allowed. Players can then only play on their device. */
const hasBackend = (settings: Settings) => BACKEND_NAMES.some((name) => settings[name]?.trim())

/** The older type of secret key is a token, whose middle part names the role. */
const containsSecret = (value = '') =>
  /postgres(ql)?:\/\/|sb_secret_/.test(value) ||
  Buffer.from(value.split('.')[1] ?? '', 'base64url').includes('"service_role"')

/** The pages contain all settings whose names begin with `VITE_`, even those that they do not use. */
function describeSecret(name: string): string {
  const remedy = KEY_NAMES.includes(name) ? 'Replace it with the publishable key.' : 'Remove it.'
  return `${name} contains a secret that gives full access to all data, and everybody could read it in the pages. ${remedy}`
}

function findBackendProblem(settings: Settings): string | undefined {
  const [url = '', publishableKey, anonKey] = BACKEND_NAMES.map((name) => settings[name]?.trim())
  if (SERVICE_PATH.test(url))
    return `Set VITE_BACKEND_URL to ${url.replace(SERVICE_PATH, '')}, without the path behind it.`
  if (url && publishableKey === '' && anonKey)
    return 'VITE_BACKEND_PUBLISHABLE_KEY is empty, which hides VITE_BACKEND_ANON_KEY. Remove the empty one.'
  try {
    resolveBackendConfig({ url, publishableKey, anonKey })
  } catch (cause) {
    return cause instanceof Error ? cause.message : String(cause)
  }
  if (!/^https:\/\/[\w.-]+(:\d+)?(\/[\w./-]*)?$/.test(url) || /\/dashboard\b/.test(url))
    return 'VITE_BACKEND_URL has to be the URL of your project only, such as https://abcdefgh.supabase.co'
  return KEY_NAMES.map((name) => describeWrongKey(name, settings[name])).find(Boolean)
}

/** Returns a sentence for each setting that has to be changed. The sentences contain no secrets. */
export function findWrongSettings(settings: Settings): string[] {
  const secrets = Object.keys(settings).filter((name) => containsSecret(settings[name]))
  if (secrets.length > 0) return secrets.map(describeSecret)
  const backendProblem = !isLocal(settings) && hasBackend(settings) ? findBackendProblem(settings) : undefined
  return [
    ...(backendProblem ? [backendProblem] : []),
    ...HOST_NAMES.filter((name) => /[^\w.:[\]-]|:\/\//.test(settings[name]?.trim() ?? '')).map(
      (name) => `${name} has to be a host name only, such as cards.example`,
    ),
  ]
}

/** Returns a sentence for each setting that is missing, but does not prevent a build. */
export function findMissingSettings(settings: Settings): string[] {
  if (isLocal(settings)) return []
  if (!hasBackend(settings))
    return [
      'Nobody can sign in on these pages, because they have no backend. To change this, set VITE_BACKEND_URL and its key.',
    ]
  return Object.entries(WITHOUT_SETTING)
    .filter(([name]) => !settings[name]?.trim())
    .map(([name, problem]) => `${problem} To change this, set ${name}.`)
}

/** Stops a build with wrong settings. Otherwise, players would be the first to notice them. */
export function checkSettings(settings: Settings): Plugin {
  return {
    name: 'check-settings',
    apply: 'build',
    config() {
      const sentences = findWrongSettings(settings)
      if (sentences.length === 0) return
      // Vite would print an error with its stack trace.
      console.error(sentences.join('\n'))
      process.exit(1)
    },
    closeBundle() {
      for (const sentence of findMissingSettings(settings)) console.warn(sentence)
    },
  }
}
