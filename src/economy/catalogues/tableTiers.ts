/**
 * Defines the table tiers with their coin amounts, and looks them up by id. The list is frozen and
 * runs from the lowest balance requirement to the highest. Ids from outside can be tested with the
 * type guard first, since the lookup throws on an unknown one. A new id in this union also needs
 * an entry in the list, or both functions will treat it as unknown.
 */
export type TableTierId = 'classic_felt' | 'royal_green' | 'kandy_gold' | 'colombo_night' | 'sapphire_table'

export type TableTier = {
  readonly id: TableTierId
  readonly title: string
  /** Minimum balance for this tier. The coins are not spent. */
  readonly unlockRequirement: number
  /** Additional coins for a won match. */
  readonly winnerBonus: number
  /** Additional coins for a lost match. */
  readonly loserCompletionReward: number
  readonly defaultOwned: boolean
  readonly tableFee: number
}

/**
 * Ids are the keys used in code, and titles may differ from them: 'kandy_gold' is titled 'Vienna
 * Gold'. Each entry is frozen separately because freezing the array does not protect its objects.
 */
export const TABLE_TIERS: readonly TableTier[] = Object.freeze(
  (
    [
      {
        id: 'classic_felt',
        title: 'Classic Felt',
        unlockRequirement: 100,
        winnerBonus: 50,
        loserCompletionReward: 30,
        defaultOwned: true,
        tableFee: 100,
      },
      {
        id: 'royal_green',
        title: 'Royal Green',
        unlockRequirement: 2500,
        winnerBonus: 350,
        loserCompletionReward: 100,
        defaultOwned: false,
        tableFee: 300,
      },
      {
        id: 'kandy_gold',
        title: 'Vienna Gold',
        unlockRequirement: 25000,
        winnerBonus: 850,
        loserCompletionReward: 200,
        defaultOwned: false,
        tableFee: 700,
      },
      {
        id: 'colombo_night',
        title: 'Monaco Night',
        unlockRequirement: 50000,
        winnerBonus: 1850,
        loserCompletionReward: 400,
        defaultOwned: false,
        tableFee: 1400,
      },
      {
        id: 'sapphire_table',
        title: 'Sapphire Table',
        unlockRequirement: 100000,
        winnerBonus: 4850,
        loserCompletionReward: 1000,
        defaultOwned: false,
        tableFee: 3500,
      },
    ] satisfies TableTier[]
  ).map((tier) => Object.freeze(tier)),
)

/**
 * Accepts any value, and strict comparison makes null, numbers and objects give false.
 */
export function isTableTierId(id: unknown): id is TableTierId {
  return TABLE_TIERS.some((tier) => tier.id === id)
}

export function findTableTier(id: string): TableTier {
  const tier = TABLE_TIERS.find((item) => item.id === id)
  if (!tier) throw new Error(`Unknown table tier: ${id}`)
  return tier
}
