// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { loadProgressionState, saveProgressionState } from './progressionRecord'
import { balanceForTableTiers, isTableTierUnlocked } from './tableTierChoice'
import { applyWallet } from './walletCoinSync'

test('without a connection, players can choose the tables for which the account had enough coins last time', () => {
  // The lowest tier's own minimum is the floor of the balance, so this holds whatever balance was
  // known last.
  expect(isTableTierUnlocked(balanceForTableTiers(null), 'classic_felt')).toBe(true)
  applyWallet({ coins: 60_000, xp: 0 })
  const isOpen = (balance: number | null) =>
    (['colombo_night', 'sapphire_table'] as const).map((tier) =>
      isTableTierUnlocked(balanceForTableTiers(balance), tier),
    )
  // Saving the record directly bypasses the wallet, so the last known balance stays 60,000 with
  // both amounts.
  for (const velmoraCoins of [500, 900_000]) {
    saveProgressionState({ ...loadProgressionState(), velmoraCoins })
    expect(isOpen(null), 'coins that only this device pays and spends do not matter').toEqual([true, false])
  }
  // 0 is a known balance, so unlike `null` it is not replaced by the last one.
  expect(isOpen(0), 'the account has spent the coins elsewhere').toEqual([false, false])
})
