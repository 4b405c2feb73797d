/** Currencies and reason codes of the server's wallet ledger. */
export const WALLET_CURRENCIES = Object.freeze(['coins', 'gems', 'xp', 'trophies'] as const)

export const WALLET_SOURCES = Object.freeze(['system', 'play', 'support', 'test'] as const)

export const WALLET_REASON_CODES = Object.freeze([
  'ONBOARDING_GRANT_COINS',
  'ONBOARDING_GRANT_GEMS',
  'ONBOARDING_GRANT_XP',
  'TEST_ONLY',
  'DAILY_LOGIN_BASE',
  'DAILY_LOGIN_STREAK',
  'DAILY_LOGIN_XP',
  'COMEBACK_BONUS',
  'MATCH_COMPLETE_COINS',
  'MATCH_COMPLETE_XP',
  'MATCH_WIN_COINS',
  'MATCH_WIN_XP',
  'RANKED_TROPHY_WIN',
  'RANKED_TROPHY_LOSS',
  'RANKED_TROPHY_ABANDON',
  'TABLE_ENTRY_FEE_COINS',
  'LEVEL_UP_REWARD_COINS',
  'PRIVATE_TABLE_ABANDON_PENALTY_COINS',
  'REWARDED_AD_GRANT',
  'MISSION_COMPLETE',
  'SEASON_FREE_REWARD',
  'SEASON_PREMIUM_REWARD',
  'COSMETIC_PURCHASE_COINS',
  'COSMETIC_PURCHASE_GEMS',
  'SUPPORT_GRANT',
  'SUPPORT_REVOKE',
] as const)
