import * as v from 'valibot'
import { callProcedure, type ProcedureClient } from '../../shell/backend/procedure'
import { ACCOUNT_STARTER } from '../catalogues/prices'
import { syncErrorText } from './syncErrorText'
import type { WalletBalances } from './walletSnapshot'

const responseSchema = v.object({
  coins_balance: v.number(),
  gems_balance: v.number(),
  xp_total: v.number(),
  trophies_balance: v.number(),
  grant_applied_now: v.fallback(v.boolean(), false),
})

export type SignedInWalletResult =
  | {
      readonly ok: true
      readonly balances: WalletBalances
      readonly grantApplied: boolean
      readonly grantAppliedNow: boolean
    }
  | { readonly ok: false; readonly errorMessage: string }

/** Returns the account's balances. The first request creates the wallet with its starter grant. */
export async function fetchSignedInWallet(client?: ProcedureClient): Promise<SignedInWalletResult> {
  const result = await callProcedure('init_signed_in_wallet_v1', {}, responseSchema, { client })
  if (!result.ok) {
    if (result.reason === 'no-backend') return { ok: false, errorMessage: 'Wallet sync unavailable' }
    if (result.reason === 'unreadable') return { ok: false, errorMessage: 'Wallet response was empty' }
    return { ok: false, errorMessage: syncErrorText(result, "Couldn't sync wallet") }
  }
  const { coins_balance: coins, gems_balance: gems, xp_total: xp, trophies_balance: trophies } = result.value
  const grantAppliedNow = result.value.grant_applied_now
  const grantApplied =
    grantAppliedNow || (coins >= ACCOUNT_STARTER.coins && gems >= ACCOUNT_STARTER.gems && xp >= ACCOUNT_STARTER.xp)
  return { ok: true, balances: { coins, gems, xp, trophies }, grantApplied, grantAppliedNow }
}
