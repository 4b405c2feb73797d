import * as v from 'valibot'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { syncErrorText } from '../wallet/syncErrorText'

export type DailyAnswer<Snapshot> =
  /** The economy is switched off; nobody was asked. */
  | { readonly status: 'idle' }
  | { readonly status: 'ready'; readonly snapshot: Snapshot }
  | { readonly status: 'error'; readonly errorMessage: string }

/** Something that the backend gives away once a UTC day. It decides the day, the streak and every amount. */
export type DailyService<Snapshot> = {
  /** What players call it. */
  readonly name: string
  readonly statusProcedure: string
  readonly claimProcedure: string
  readonly schema: v.GenericSchema<unknown, Snapshot>
  readonly isDone: (snapshot: Snapshot) => boolean
  /** Tells one person's day from every other. */
  readonly dayKey: (snapshot: Snapshot) => string
}

/** Reads how today stands, or claims what is due. Never throws. */
export async function askDailyService<Snapshot>(
  service: DailyService<Snapshot>,
  request: 'status' | 'claim',
  client?: ProcedureClient,
): Promise<DailyAnswer<Snapshot>> {
  if (!isFeatureEnabled('economy_phase2')) return { status: 'idle' }
  const procedure = request === 'claim' ? service.claimProcedure : service.statusProcedure
  const answer = await callProcedure(procedure, {}, service.schema, { client })
  if (answer.ok) return { status: 'ready', snapshot: answer.value }
  return { status: 'error', errorMessage: errorTextOf(service.name, answer) }
}

function errorTextOf(name: string, failure: Parameters<typeof syncErrorText>[0]): string {
  if (failure.reason === 'no-backend') return `${name} unavailable`
  if (failure.reason === 'unreadable') return `${name} response was empty`
  return syncErrorText(failure, `Couldn't sync ${name}`)
}

/** Columns of the daily rows; one that is missing or no number takes its default. */
export const figure = (initial = 0) => v.fallback(v.pipe(v.number(), v.finite()), initial)
export const words = v.fallback(v.string(), '')
export const truth = v.fallback(v.pipe(v.unknown(), v.transform(Boolean)), false)

export const balanceColumns = {
  coins_balance: figure(),
  gems_balance: figure(),
  xp_total: figure(),
  trophies_balance: figure(),
}
