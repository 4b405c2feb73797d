import { describeWrongKey } from './describeWrongKey'
import { StartupError } from './startupError'

// The settings of `npm start` and `npm run dev` from the environment. An empty value in `.env.local` counts as not set.
const { PORT, GAME_PORT, DATA_DIR } = process.env

export const port = Number(PORT || 3040)
export const gamePort = Number(GAME_PORT || 5174)
export const dataDir = DATA_DIR || '.data'

/** Returns the URL of the hosted backend without a slash at its end, or undefined if there is none. */
export const hostedBackendUrl = () => process.env.VITE_BACKEND_URL?.trim().replace(/\/+$/, '') || undefined

/** Returns the key with which servers and operators have full access to the hosted backend, or undefined without one. */
export function hostedServiceKey(): string | undefined {
  const { BACKEND_SERVICE_KEY } = process.env
  const problem = describeWrongKey('BACKEND_SERVICE_KEY', BACKEND_SERVICE_KEY)
  if (problem) throw new StartupError(problem)
  return BACKEND_SERVICE_KEY?.trim() || undefined
}
