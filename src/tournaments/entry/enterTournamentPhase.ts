/*
 * Sends a player's entry for a tournament phase to the backend and turns each outcome into one
 * EntryResult. A negative fee is refused before any request. Failed calls become client reason
 * codes with an error text, while a readable row is translated through the tables in entryReasons.
 * Callers can therefore decide by status and show errorMessage without knowing how the call
 * failed.
 */
import * as v from 'valibot'
import { syncErrorText } from '../../economy/wallet/syncErrorText'
import { callProcedure, needsSignIn, type ProcedureClient } from '../../shell/backend/procedure'
import {
  type EntryReasonCode,
  type EntryStatus,
  entryReasonMessage,
  entryStatusOf,
  isServerReasonCode,
} from './entryReasons'

export type EntryRequest = {
  /** The client that sends the request to the backend. Default: the one that the whole application shares. */
  client?: ProcedureClient
  eventSlug: string
  phaseKey: string
  /** The fee that the player has confirmed. */
  entryCoins: number
  partnerUserId?: string
  idempotencyKey?: string
}

/**
 * If no readable row arrived, the ids are null and the amounts 0. A coinsBalance of 0 then says
 * nothing about the player's wallet.
 */
export type EntryResult = {
  readonly status: EntryStatus
  readonly reasonCode: EntryReasonCode
  readonly eventSlug: string
  readonly phaseKey: string
  readonly entryId: string | null
  readonly entryCoinsPaid: number
  readonly coinsBalance: number
  readonly enteredAt: string | null
  /** Error text for players; null if the entry succeeded. */
  readonly errorMessage: string | null
}

/**
 * A value of the wrong type becomes null, or 0 for amounts, instead of making the whole response
 * unreadable. Only reason_code has no such fallback, because the outcome cannot be told without
 * it.
 */
const textOrNull = v.fallback(v.nullable(v.string()), null)
const amount = v.fallback(v.number(), 0)
const responseSchema = v.object({
  reason_code: v.string(),
  event_slug: textOrNull,
  phase_key: textOrNull,
  entry_id: textOrNull,
  entry_coins_paid: amount,
  coins_balance: amount,
  entered_at: textOrNull,
})

/**
 * Enters the player into a phase. The server checks the entry and charges the fee. Never throws; errors are part of the
 * result.
 */
export async function enterTournamentPhase(request: EntryRequest): Promise<EntryResult> {
  const { eventSlug, phaseKey } = request
  // Builds the result for a request without a usable row, repeating the requested slug and phase
  // so that the caller can still match it.
  const failed = (status: EntryStatus, reasonCode: EntryReasonCode, errorMessage: string): EntryResult => ({
    status,
    reasonCode,
    eventSlug,
    phaseKey,
    entryId: null,
    entryCoinsPaid: 0,
    coinsBalance: 0,
    enteredAt: null,
    errorMessage,
  })
  // A fee of 0 passes, since phases can be free to enter.
  if (request.entryCoins < 0) return failed('invalid', 'INVALID_INPUT', entryReasonMessage('INVALID_INPUT'))

  const args = {
    p_event_slug: eventSlug,
    p_phase_key: phaseKey,
    p_entry_coins: request.entryCoins,
    p_partner_user_id: request.partnerUserId ?? null,
    p_idempotency_key: request.idempotencyKey ?? null,
  }
  const result = await callProcedure('tournament_enter_v1', args, responseSchema, { client: request.client })
  if (!result.ok) {
    if (result.reason === 'unreadable') return failed('error', 'NETWORK_OR_DB_ERROR', 'Empty server response')
    // A missing or expired sign-in gets its own code, so that callers can tell it from a failure
    // where trying again may help.
    const code = needsSignIn(result.reason) ? 'NOT_AUTHENTICATED' : 'NETWORK_OR_DB_ERROR'
    return failed('error', code, syncErrorText(result, "Couldn't enter — please try again"))
  }

  const row = result.value
  // A code that this client does not know, such as SOLD_OUT, is treated as a general error, so its
  // status is 'error' and the player is asked to try again.
  const reasonCode = isServerReasonCode(row.reason_code) ? row.reason_code : 'NETWORK_OR_DB_ERROR'
  const status = entryStatusOf(reasonCode)
  // An entry that already exists counts as success here: the player has a seat, so there is no
  // error text.
  const isEntered = status === 'success' || status === 'already_entered'
  return {
    status,
    reasonCode,
    eventSlug: row.event_slug ?? eventSlug,
    phaseKey: row.phase_key ?? phaseKey,
    entryId: row.entry_id,
    entryCoinsPaid: row.entry_coins_paid,
    coinsBalance: row.coins_balance,
    enteredAt: row.entered_at,
    errorMessage: isEntered ? null : entryReasonMessage(reasonCode),
  }
}
