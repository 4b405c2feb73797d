import { useState } from 'react'
import type { ProcedureResult } from '../../shell/backend/procedure'
import { type CallState, useBackendCall } from '../../shell/backend/useBackendCall'
import { fetchAdServeConfig } from '../../store/ads/adServeConfig'
import { type AdFunnelSummaryRow, fetchAdFunnel } from './adFunnel'
import { PROOF_AD_FUNNEL_ROWS, PROOF_AD_SERVE_CONFIG } from './adsProof'
import { saveServeConfig } from './saveServeConfig'
import { isDirty } from './serveEdits'
import { type ServeDesk, useServeDesk } from './useServeDesk'

const ADS_CONSOLE_REFRESH_MS = 60_000

type AdsConsoleNotice = { tone: 'ok' | 'err' | 'info'; text: string }

export type AdsConsole = Pick<ServeDesk, 'pending' | 'edit'> & {
  isDirty: boolean
  isLoading: boolean
  isSaving: boolean
  /** What became of the last Apply, then what can't be read: neither hides the other. */
  notices: readonly AdsConsoleNotice[]
  /** Nothing before the backend has answered. */
  rows?: readonly AdFunnelSummaryRow[]
  /** When both the switches and the funnel were last read. */
  loadedAt?: number
  reload(): void
  apply(): Promise<void>
  /** The backend's refusal shows here. */
  funnel: CallState<unknown>
}

type Dated<T> = { value: T; at: number }
const dated = async <T>(asked: Promise<ProcedureResult<T>>): Promise<ProcedureResult<Dated<T>>> => {
  const answer = await asked
  return answer.ok ? { ok: true, value: { value: answer.value, at: Date.now() } } : answer
}
const known = <T>(call: CallState<T>) => ('value' in call ? call.value : undefined)
const hasFailed = ({ kind }: CallState<unknown>) => kind === 'failed' || kind === 'unavailable'

/** The switches and the funnel are read apart: the emergency stop must work also when the figures can't be had. */
export function useAdsConsole(testerId: string | null, isProof: boolean): AdsConsole {
  const key = isProof ? null : testerId
  const every = { everyMs: ADS_CONSOLE_REFRESH_MS }
  const config = useBackendCall(key, () => dated(fetchAdServeConfig()), every)
  const funnel = useBackendCall(key, () => dated(fetchAdFunnel()), every)
  const desk = useServeDesk(isProof ? PROOF_AD_SERVE_CONFIG : known(config)?.value)
  const [isSaving, setSaving] = useState(false)
  const [notice, setNotice] = useState<AdsConsoleNotice>()

  const reload = () => {
    config.reload()
    funnel.reload()
  }

  async function apply() {
    if (isProof) return setNotice({ tone: 'info', text: 'Proof mode — Apply is inert.' })
    setSaving(true)
    setNotice(undefined)
    const saved = await saveServeConfig(desk.edits)
    setSaving(false)
    if (!saved.ok) return setNotice({ tone: 'err', text: saved.error.message || 'Save failed.' })
    desk.noteSaved(saved.value)
    setNotice({ tone: 'ok', text: 'Saved — change is live within seconds.' })
    reload()
  }

  const hasEdits = isDirty(desk.edits)
  const ownNotice = notice?.tone === 'ok' && hasEdits ? undefined : notice
  const loadFailure: AdsConsoleNotice | undefined =
    hasFailed(config) || hasFailed(funnel) ? { tone: 'err', text: 'Failed to load operator data.' } : undefined
  const readings = [known(config)?.at, known(funnel)?.at]
  return {
    pending: desk.pending,
    edit: desk.edit,
    isDirty: hasEdits,
    isLoading: config.kind === 'loading' || funnel.kind === 'loading',
    isSaving,
    notices: [ownNotice, loadFailure].filter((told) => told !== undefined),
    rows: isProof ? PROOF_AD_FUNNEL_ROWS : known(funnel)?.value,
    loadedAt: readings.every((at) => at !== undefined) ? Math.min(...readings) : undefined,
    reload,
    apply,
    funnel,
  }
}
