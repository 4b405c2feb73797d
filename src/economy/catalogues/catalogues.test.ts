/*
 * Checks that the catalogues agree with each other and with the image files, and pins the
 * arithmetic of level rewards, the order of decks and the choice of the table theme. Most of the
 * links between catalogues are plain string ids, which the compiler cannot check, so a renamed or
 * forgotten entry shows up here.
 */
import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { cardBackCatalog, getCardBackVisual } from '../../cardart/cardBackCatalogue'
import { avatarPicture, profileFrame } from './avatarsAndFrames'
import { COSMETICS_CATALOG, findCosmetic } from './cosmetics'
import { compareDecks, DECK_CATALOG, type DeckTheme } from './deckCatalogue'
import { LEVEL_MILESTONES, levelUpCoins, levelUpRewardsBetween, summarizeLevelUpRewards } from './levelRewards'
import { resolveTableTheme } from './tableSkins'
import { findTableTier } from './tableTiers'

test('every card back has a price, and every milestone reward exists', () => {
  for (const { id, name } of cardBackCatalog)
    expect(findCosmetic(id)).toMatchObject({ category: 'card_back', title: name })
  for (const { unlockCosmeticId } of LEVEL_MILESTONES)
    if (unlockCosmeticId) expect(findCosmetic(unlockCosmeticId)).toBeDefined()
})

test('the coins for a level increase by 50 up to 2,500', () => {
  // Level 2 pays 250, so level 10 pays 250 + 8 × 50 = 650 and level 46 pays 2450. Level 47 reaches
  // the cap. Level 1 and `NaN` pay nothing.
  expect([Number.NaN, 1, 2, 10, 46, 47, 200].map(levelUpCoins)).toEqual([0, 0, 250, 650, 2450, 2500, 2500])
})

// The start level is excluded and the end level included: 4 to 6 pays for levels 5 and 6.
// Fractions are rounded down, so 2.7 to 4.2 pays for levels 3 and 4. An infinite end gives an
// empty list.
test.each([
  [3, 3, []],
  [4, 6, [900, 450]],
  [0, 2, [250]],
  [2.7, 4.2, [300, 350]],
  [1, Number.POSITIVE_INFINITY, []],
])('advancing from level %s to %s pays %j', (from, to, coins) => {
  expect(levelUpRewardsBetween(from, to).map((reward) => reward.coins)).toEqual(coins)
})

test('the rewards of several levels are combined', () => {
  // Level 10 pays 2150, which is 1500 more than its regular 650, and level 11 pays its regular
  // 700.
  expect(summarizeLevelUpRewards(levelUpRewardsBetween(9, 11))).toEqual({
    totalCoins: 2150 + 700,
    unlockedCosmeticIds: ['back_crimson_lacquer'],
    titleFlairs: [],
    topMilestoneLabel: 'Crimson Initiate',
  })
  expect(summarizeLevelUpRewards(levelUpRewardsBetween(49, 51))).toMatchObject({
    totalCoins: 20000,
    titleFlairs: ['Royal Adept'],
  })
})

test('an unknown table tier throws an error', () => {
  expect(() => findTableTier('marble')).toThrow('Unknown table tier: marble')
})

test('decks are sorted by rarity, then by price', () => {
  const deck = (name: string, rarity: DeckTheme['rarity'], unlockCoins: number) => {
    return { ...DECK_CATALOG[0], name, rarity, unlockCoins }
  }
  // A is last despite its price of 1, because rarity comes first. B and 0 tie on rarity and price,
  // so only the name puts 0 ahead; a stable sort without that step would keep B first.
  const decks = [deck('A', 'legendary', 1), deck('B', 'premium', 20), deck('C', 'premium', 3), deck('D', 'starter', 0)]
  const sortedDecks = [...decks, deck('0', 'premium', 20)].sort(compareDecks)
  expect(sortedDecks.map(({ name }) => name).join('')).toBe('DC0BA')
})

test('every item that can be bought or earned has a picture', () => {
  const purchase = COSMETICS_CATALOG.filter((item) => !item.defaultOwned)
  const defaultTheme = resolveTableTheme('emerald_gold', 'skin_classic_felt', 'classic_felt')
  for (const { id, category, title } of purchase) {
    if (category === 'card_back') expect(getCardBackVisual(id), id).toMatchObject({ id, name: title })
    if (category === 'table_skin')
      expect(resolveTableTheme('emerald_gold', id, 'classic_felt'), id).not.toEqual(defaultTheme)
    // The path is relative to the working directory, so the tests have to run from the folder that
    // contains `public`.
    if (category === 'avatar') expect(existsSync(`public${avatarPicture(id)}`), id).toBe(true)
    if (category === 'profile_frame') expect(profileFrame(id), id).not.toBeNull()
  }
})

test('a deck replaces the skin, and a skin replaces the felt of the tier', () => {
  const jade = { deckId: 'jade_pavilion', tableTier: 'kandy_gold' }
  expect(resolveTableTheme('jade_pavilion', 'skin_sapphire', 'kandy_gold')).toEqual(jade)
  expect(resolveTableTheme('emerald_gold', 'skin_sapphire', 'kandy_gold').tableTier).toBe('sapphire_table')
  expect(resolveTableTheme('emerald_gold', 'skin_classic_felt', 'kandy_gold').tableTier).toBe('kandy_gold')
})
