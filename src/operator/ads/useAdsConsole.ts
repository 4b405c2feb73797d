/*
 * Combines two polled backend requests, the ad serving configuration and the ad funnel, with an
 * operator's unsaved edits into one state object for a console. The loaded configuration goes into
 * the serving controls, which return the pending values and the edits. Applying sends those edits
 * to the backend, hands the saved configuration back to the controls and then reloads both
 * requests. With sample data, the two proof constants replace the loaded values and saving is
 * switched off.
 */
import { useState } from 'react'
import type { ProcedureResult } from '../../shell/backend/procedure'
import { type CallState, useBackendCall } from '../../shell/backend/useBackendCall'
import { fetchAdServeConfig } from '../../store/ads/adServeConfig'
import { type AdFunnelSummaryRow, fetchAdFunnel } from './adFunnel'
import { PROOF_AD_FUNNEL_ROWS, PROOF_AD_SERVE_CONFIG } from './adsProof'
import { saveServeConfig } from './saveServeConfig'
import { isDirty } from './serveEdits'
import { type AdServingControls, useAdServingControls } from './useAdServingControls'

const ADS_CONSOLE_REFRESH_MS = 60_000

type AdsConsoleNotice = { tone: 'ok' | 'err' | 'info'; text: string }

export type AdsConsole = Pick<AdServingControls, 'pending' | 'edit'> & {
  isDirty: boolean
  isLoading: boolean
  isSaving: boolean
  /** The result of the last "Apply", followed by loading errors. */
  notices: readonly AdsConsoleNotice[]
  /** `undefined` until the backend has responded. */
  rows?: readonly AdFunnelSummaryRow[]
  /** Time at which both the configuration and the funnel were last loaded. */
  loadedAt?: number
  reload(): void
  apply(): Promise<void>
  /** State of the funnel request, which also shows whether the backend denied access. */
  funnel: CallState<unknown>
}

type Timestamped<T> = { value: T; at: number }
/**
 * Stamps a successful result with the time its response arrived, because the clock is read after
 * the await. A failed result passes through unchanged and so carries no time.
 */
const withTimestamp = async <T>(request: Promise<ProcedureResult<T>>): Promise<ProcedureResult<Timestamped<T>>> => {
  const result = await request
  return result.ok ? { ok: true, value: { value: result.value, at: Date.now() } } : result
}
/**
 * Checks for the presence of a value, not for a certain kind, so whichever state carries a value
 * supplies it.
 */
const loadedValue = <T>(call: CallState<T>) => ('value' in call ? call.value : undefined)
const hasFailed = ({ kind }: CallState<unknown>) => kind === 'failed' || kind === 'unavailable'

/**
 * Configuration and funnel are loaded separately, because the emergency stop must work even if the statistics cannot be
 * loaded.
 */
export function useAdsConsole(testerId: string | null, usesSampleData: boolean): AdsConsole {
  const key = usesSampleData ? null : testerId
  const polling = { everyMs: ADS_CONSOLE_REFRESH_MS }
  const config = useBackendCall(key, () => withTimestamp(fetchAdServeConfig()), polling)
  const funnel = useBackendCall(key, () => withTimestamp(fetchAdFunnel()), polling)
  const controls = useAdServingControls(usesSampleData ? PROOF_AD_SERVE_CONFIG : loadedValue(config)?.value)
  const [isSaving, setSaving] = useState(false)
  const [notice, setNotice] = useState<AdsConsoleNotice>()

  const reload = () => {
    config.reload()
    funnel.reload()
  }

  async function apply() {
    if (usesSampleData) return setNotice({ tone: 'info', text: 'Proof mode — Apply is inert.' })
    setSaving(true)
    setNotice(undefined)
    // If this save fails, the controls are not told, so the operator's edits stay pending and can
    // be applied again.
    const saved = await saveServeConfig(controls.edits)
    setSaving(false)
    if (!saved.ok) return setNotice({ tone: 'err', text: saved.error.message || 'Save failed.' })
    controls.markSaved(saved.value)
    setNotice({ tone: 'ok', text: 'Saved — change is live within seconds.' })
    reload()
  }

  const hasEdits = isDirty(controls.edits)
  // A success message disappears as soon as there are new edits, since it would no longer describe
  // what is on screen. Error and info messages stay.
  const ownNotice = notice?.tone === 'ok' && hasEdits ? undefined : notice
  const loadFailure: AdsConsoleNotice | undefined =
    hasFailed(config) || hasFailed(funnel) ? { tone: 'err', text: 'Failed to load operator data.' } : undefined
  // The older of the two times is reported, so the data is not shown as fresher than its oldest
  // part: times 1000 and 4000 give 1000. While one of them is missing, the result is undefined.
  const loadTimes = [loadedValue(config)?.at, loadedValue(funnel)?.at]
  return {
    pending: controls.pending,
    edit: controls.edit,
    isDirty: hasEdits,
    isLoading: config.kind === 'loading' || funnel.kind === 'loading',
    isSaving,
    notices: [ownNotice, loadFailure].filter((shownNotice) => shownNotice !== undefined),
    rows: usesSampleData ? PROOF_AD_FUNNEL_ROWS : loadedValue(funnel)?.value,
    loadedAt: loadTimes.every((at) => at !== undefined) ? Math.min(...loadTimes) : undefined,
    reload,
    apply,
    funnel,
  }
}
