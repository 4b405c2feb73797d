import { onServerDayChange } from '../../shell/backend/onServerDayChange'
import { createStore } from '../../shell/hooks/store'
import { subscribeToAccountChanges } from '../wallet/accountChanges'
import { callDailyService, type DailyResult, type DailyService } from './dailyService'

export type DailyClaimRecord<Snapshot> = {
  readonly phase: 'loading' | 'ready' | 'claiming' | 'error'
  /** The last state received from the backend. */
  readonly snapshot: Snapshot | null
  readonly errorMessage: string
}

/**
 * Manages a player's daily claim: loads its state, claims it once, and reloads it on a new day. Only the response to
 * the latest request is used. `onClaimed` is called once for each day claimed on this page. If the response to a claim
 * was lost, `onClaimed` is called as soon as a later request shows that the claim succeeded.
 */
export function createDailyClaim<Snapshot>(service: DailyService<Snapshot>, onClaimed: (snapshot: Snapshot) => void) {
  const {
    read,
    subscribe,
    patch: changeRecord,
  } = createStore<DailyClaimRecord<Snapshot>>({ phase: 'loading', snapshot: null, errorMessage: '' })
  let latestRequest = 0
  let hasRequestedClaim = false
  let reportedDay = ''

  function applyResult(result: DailyResult<Snapshot>) {
    if (result.status === 'idle') return changeRecord({ phase: 'loading', snapshot: null })
    if (result.status === 'error') return changeRecord({ phase: 'error', errorMessage: result.errorMessage })
    const { snapshot } = result
    changeRecord({ phase: 'ready', snapshot })
    if (!hasRequestedClaim || !service.isDone(snapshot)) return
    hasRequestedClaim = false
    const day = service.dayKey(snapshot)
    if (day === reportedDay) return
    reportedDay = day
    onClaimed(snapshot)
  }

  async function refresh() {
    const requestNumber = ++latestRequest
    changeRecord({ phase: 'loading', errorMessage: '' })
    const result = await callDailyService(service, 'status')
    if (requestNumber === latestRequest) applyResult(result)
  }

  /** Reloads the state without a loading indicator. */
  async function refreshQuietly() {
    if (read().phase === 'error') return refresh()
    if (read().phase !== 'ready') return
    const requestNumber = ++latestRequest
    const result = await callDailyService(service, 'status')
    if (requestNumber === latestRequest && result.status !== 'error') applyResult(result)
  }

  async function claim() {
    if (read().phase !== 'ready') return
    const requestNumber = ++latestRequest
    hasRequestedClaim = true
    changeRecord({ phase: 'claiming' })
    const result = await callDailyService(service, 'claim')
    if (requestNumber === latestRequest) applyResult(result)
  }

  /**
   * Loads the state, and reloads it on each new day and whenever the player returns to the page. Returns a function
   * that stops the reloading.
   */
  function startUpdates(): () => void {
    void refresh()
    const stops = [
      onServerDayChange(() => void refreshQuietly()),
      subscribeToAccountChanges(() => void refreshQuietly()),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }

  return {
    read,
    subscribe,
    follow: startUpdates,
    retry: () => void refresh(),
    claim: () => void claim(),
  }
}
