import { useState } from 'react'
import type { AdServeConfig } from '../../store/ads/adServeConfig'
import { openEdits, type PendingServeConfig, type ServeEdits, withEdits } from './serveEdits'

type Desk = {
  /** The backend's last response that was merged into this state. */
  answer?: AdServeConfig
  /** The saved configuration: the backend's response, or what this operator has saved since. */
  loaded?: AdServeConfig
  edits: ServeEdits
}

export type ServeDesk = {
  /** `undefined` until the backend has responded. */
  pending?: PendingServeConfig
  edits: ServeEdits
  edit(change: ServeEdits): void
  noteSaved(config: AdServeConfig): void
}

/** Keeps an operator's edits while the configuration is reloaded. */
export function useServeDesk(answer: AdServeConfig | undefined): ServeDesk {
  const [desk, setDesk] = useState<Desk>({ edits: {} })
  const take = (desk: Desk, loaded: AdServeConfig): Desk => ({ ...desk, loaded, edits: openEdits(loaded, desk.edits) })
  if (answer && answer !== desk.answer) setDesk({ ...take(desk, answer), answer })
  return {
    pending: desk.loaded && withEdits(desk.loaded, desk.edits),
    edits: desk.edits,
    edit: (change) =>
      setDesk((desk) => {
        if (!desk.loaded) return desk
        const killed = { ...desk.edits.killed, ...change.killed }
        return { ...desk, edits: openEdits(desk.loaded, { ...desk.edits, ...change, killed }) }
      }),
    noteSaved: (config) => setDesk((desk) => take(desk, config)),
  }
}
