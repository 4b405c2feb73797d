import * as v from 'valibot'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { isFeatureEnabled } from '../../shell/flags/featureFlags'
import { syncErrorText } from '../wallet/syncErrorText'

export type DailyResult<Snapshot> =
  /** `idle`: no request was sent, because the economy is turned off. */
  | { readonly status: 'idle' }
  | { readonly status: 'ready'; readonly snapshot: Snapshot }
  | { readonly status: 'error'; readonly errorMessage: string }

/** A reward that the backend grants once per UTC day. The backend determines the day, the streak and all amounts. */
export type DailyService<Snapshot> = {
  /** Name shown to players. */
  readonly name: string
  readonly statusProcedure: string
  readonly claimProcedure: string
  readonly schema: v.GenericSchema<unknown, Snapshot>
  readonly isDone: (snapshot: Snapshot) => boolean
  /** Returns a key that identifies the player and the day. */
  readonly dayKey: (snapshot: Snapshot) => string
}

/** Loads the state of a daily reward, or claims it. Never throws. */
export async function callDailyService<Snapshot>(
  service: DailyService<Snapshot>,
  action: 'status' | 'claim',
  client?: ProcedureClient,
): Promise<DailyResult<Snapshot>> {
  if (!isFeatureEnabled('economy_phase2')) return { status: 'idle' }
  const procedure = action === 'claim' ? service.claimProcedure : service.statusProcedure
  const result = await callProcedure(procedure, {}, service.schema, { client })
  if (result.ok) return { status: 'ready', snapshot: result.value }
  return { status: 'error', errorMessage: errorTextOf(service.name, result) }
}

function errorTextOf(name: string, failure: Parameters<typeof syncErrorText>[0]): string {
  if (failure.reason === 'no-backend') return `${name} unavailable`
  if (failure.reason === 'unreadable') return `${name} response was empty`
  return syncErrorText(failure, `Couldn't sync ${name}`)
}

/** Schemas for the columns of responses about daily rewards. Missing or invalid values get a default. */
export const numberColumn = (initial = 0) => v.fallback(v.pipe(v.number(), v.finite()), initial)
export const textColumn = v.fallback(v.string(), '')
export const booleanColumn = v.fallback(v.pipe(v.unknown(), v.transform(Boolean)), false)

export const balanceColumns = {
  coins_balance: numberColumn(),
  gems_balance: numberColumn(),
  xp_total: numberColumn(),
  trophies_balance: numberColumn(),
}
