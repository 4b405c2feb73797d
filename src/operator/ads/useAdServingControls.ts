import { useState } from 'react'
import type { AdServeConfig } from '../../store/ads/adServeConfig'
import { applyEdits, type PendingServeConfig, type ServeEdits, unsavedEdits } from './serveEdits'

type ControlsState = {
  /** The last backend response that was merged into this state, stored so that no response is merged twice. */
  lastMergedResponse?: AdServeConfig
  /** The saved configuration: the backend's response, or what this operator has saved since. */
  loaded?: AdServeConfig
  edits: ServeEdits
}

export type AdServingControls = {
  /** `undefined` until the backend has responded. */
  pending?: PendingServeConfig
  edits: ServeEdits
  edit(change: ServeEdits): void
  markSaved(config: AdServeConfig): void
}

/**
 * Returns the ad configuration with the operator's unsaved edits, which are kept when the configuration is reloaded.
 */
export function useAdServingControls(result: AdServeConfig | undefined): AdServingControls {
  const [controls, setControls] = useState<ControlsState>({ edits: {} })
  const withLoadedConfig = (controls: ControlsState, loaded: AdServeConfig): ControlsState => ({
    ...controls,
    loaded,
    edits: unsavedEdits(loaded, controls.edits),
  })
  if (result && result !== controls.lastMergedResponse)
    setControls({ ...withLoadedConfig(controls, result), lastMergedResponse: result })
  return {
    pending: controls.loaded && applyEdits(controls.loaded, controls.edits),
    edits: controls.edits,
    edit: (change) =>
      setControls((controls) => {
        if (!controls.loaded) return controls
        const killed = { ...controls.edits.killed, ...change.killed }
        return { ...controls, edits: unsavedEdits(controls.loaded, { ...controls.edits, ...change, killed }) }
      }),
    markSaved: (config) => setControls((controls) => withLoadedConfig(controls, config)),
  }
}
