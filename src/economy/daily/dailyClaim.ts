import { everyServerDay } from '../../shell/backend/everyServerDay'
import { followAccount } from '../wallet/accountNews'
import { askDailyService, type DailyAnswer, type DailyService } from './dailyService'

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
  const listeners = new Set<() => void>()
  let record: DailyClaimRecord<Snapshot> = { phase: 'loading', snapshot: null, errorMessage: '' }
  let newestQuestion = 0
  let hasAskedForClaim = false
  let toldDay = ''

  function set(change: Partial<DailyClaimRecord<Snapshot>>) {
    record = { ...record, ...change }
    for (const listener of [...listeners]) listener()
  }

  function accept(answer: DailyAnswer<Snapshot>) {
    if (answer.status === 'idle') return set({ phase: 'loading', snapshot: null })
    if (answer.status === 'error') return set({ phase: 'error', errorMessage: answer.errorMessage })
    const { snapshot } = answer
    set({ phase: 'ready', snapshot })
    if (!hasAskedForClaim || !service.isDone(snapshot)) return
    hasAskedForClaim = false
    const day = service.dayKey(snapshot)
    if (day === toldDay) return
    toldDay = day
    onClaimed(snapshot)
  }

  async function look() {
    const question = ++newestQuestion
    set({ phase: 'loading', errorMessage: '' })
    const answer = await askDailyService(service, 'status')
    if (question === newestQuestion) accept(answer)
  }

  /** Reloads the state without a loading indicator. */
  async function lookAgain() {
    if (record.phase === 'error') return look()
    if (record.phase !== 'ready') return
    const question = ++newestQuestion
    const answer = await askDailyService(service, 'status')
    if (question === newestQuestion && answer.status !== 'error') accept(answer)
  }

  async function claim() {
    if (record.phase !== 'ready') return
    const question = ++newestQuestion
    hasAskedForClaim = true
    set({ phase: 'claiming' })
    const answer = await askDailyService(service, 'claim')
    if (question === newestQuestion) accept(answer)
  }

  /**
   * Loads the state, and reloads it on each new day and whenever the player returns to the page. Returns a function
   * that stops the reloading.
   */
  function follow(): () => void {
    void look()
    const stops = [everyServerDay(() => void lookAgain()), followAccount(() => void lookAgain())]
    return () => {
      for (const stop of stops) stop()
    }
  }

  return {
    read: () => record,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },
    follow,
    retry: () => void look(),
    claim: () => void claim(),
  }
}
