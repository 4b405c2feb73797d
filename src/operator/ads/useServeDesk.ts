import { useState } from 'react'
import type { AdServeConfig } from '../../store/ads/adServeConfig'
import { openEdits, type PendingServeConfig, type ServeEdits, withEdits } from './serveEdits'

type Desk = {
  /** The backend's newest answer that was looked at. */
  answer?: AdServeConfig
  /** What counts as saved: that answer, or what this operator has saved since. */
  loaded?: AdServeConfig
  edits: ServeEdits
}

export type ServeDesk = {
  /** Nothing before the backend has answered. */
  pending?: PendingServeConfig
  edits: ServeEdits
  edit(change: ServeEdits): void
  noteSaved(config: AdServeConfig): void
}

/** Holds what an operator is changing while the configuration behind it is read anew. */
export function useServeDesk(answer: AdServeConfig | undefined): ServeDesk {
  const [desk, setDesk] = useState<Desk>({ edits: {} })
  const take = (now: Desk, loaded: AdServeConfig): Desk => ({ ...now, loaded, edits: openEdits(loaded, now.edits) })
  if (answer && answer !== desk.answer) setDesk({ ...take(desk, answer), answer })
  return {
    pending: desk.loaded && withEdits(desk.loaded, desk.edits),
    edits: desk.edits,
    edit: (change) =>
      setDesk((now) => {
        if (!now.loaded) return now
        const killed = { ...now.edits.killed, ...change.killed }
        return { ...now, edits: openEdits(now.loaded, { ...now.edits, ...change, killed }) }
      }),
    noteSaved: (config) => setDesk((now) => take(now, config)),
  }
}
