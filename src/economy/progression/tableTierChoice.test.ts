// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { loadProgressionState, saveProgressionState } from './progressionRecord'
import { balanceForTableTiers, isTableTierUnlocked } from './tableTierChoice'

test('without a connection, players can choose the tables for which they had enough coins last time', () => {
  expect(isTableTierUnlocked(balanceForTableTiers(null), 'classic_felt')).toBe(true)
  saveProgressionState({ ...loadProgressionState(), velmoraCoins: 60_000 })
  const isOpen = (balance: number | null) =>
    (['colombo_night', 'sapphire_table'] as const).map((tier) =>
      isTableTierUnlocked(balanceForTableTiers(balance), tier),
    )
  expect(isOpen(null)).toEqual([true, false])
  expect(isOpen(0), 'the account has spent the coins elsewhere').toEqual([false, false])
})
