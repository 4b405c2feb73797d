/** Tournament formats. The reducer of the demo tournament maps each one to a bracket type. */
export type TournamentFormat =
  'single_elim' | 'swiss_to_elim' | 'open_bracket' | 'swiss' | 'double_elim' | 'round_robin'

export type PrizeSlot = {
  readonly placements: readonly number[]
  /** Prize in coins for each player in this range of ranks. */
  readonly coins: number
  /** A title that is shown on the player's profile. */
  readonly titleFlair?: string
}

export type TournamentDefinition = {
  readonly id: string
  readonly type: 'daily_cup' | 'weekly_royale' | 'seasonal_championship' | 'friend_league' | 'open_bracket'
  readonly title: string
  readonly description: string
  readonly format: TournamentFormat
  readonly capacity: number
  readonly bestOf: number
  readonly roundTimeoutMs: number
  readonly registration: {
    readonly minLevel: number
    readonly minRating: number
    readonly requireTutorialComplete: boolean
    readonly capacity: number
    /** Bots fill the seats that are still free at the start. */
    readonly allowBotFill: boolean
  }
  readonly prizes: { readonly totalCoins: number; readonly slots: readonly PrizeSlot[] }
}

const MINUTE_MS = 60_000

export const TOURNAMENT_DEFINITIONS: readonly TournamentDefinition[] = Object.freeze([
  {
    id: 'daily_cup_v1',
    type: 'daily_cup',
    title: 'Daily Cup',
    description:
      'A 16-team single-elimination cup with free entry. The top finishers win Velmora Coins and a title for the day.',
    format: 'single_elim',
    capacity: 16,
    bestOf: 1,
    roundTimeoutMs: 5 * MINUTE_MS,
    registration: { minLevel: 0, minRating: 0, requireTutorialComplete: false, capacity: 16, allowBotFill: true },
    prizes: {
      totalCoins: 4500,
      slots: [
        { placements: [1], coins: 2000, titleFlair: 'Daily Cup Champion' },
        { placements: [2], coins: 1000, titleFlair: 'Daily Cup Finalist' },
        { placements: [3, 4], coins: 500, titleFlair: 'Daily Cup Semifinalist' },
        { placements: [5, 6, 7, 8], coins: 125 },
      ],
    },
  },
  {
    id: 'weekly_royale_v1',
    type: 'weekly_royale',
    title: 'Weekly Royale',
    description:
      'Sixty-four teams play a Swiss qualifier over several days. The best eight meet in a single-elimination playoff.',
    format: 'swiss_to_elim',
    capacity: 64,
    bestOf: 3,
    roundTimeoutMs: 30 * MINUTE_MS,
    registration: { minLevel: 5, minRating: 0, requireTutorialComplete: true, capacity: 64, allowBotFill: false },
    prizes: {
      totalCoins: 25000,
      slots: [
        { placements: [1], coins: 10000, titleFlair: 'Weekly Royale Winner' },
        { placements: [2], coins: 5000, titleFlair: 'Weekly Royale Finalist' },
        { placements: [3, 4], coins: 2500, titleFlair: 'Weekly Royale Semifinalist' },
        { placements: [5, 6, 7, 8], coins: 1250 },
      ],
    },
  },
  {
    id: 'seasonal_championship_v1',
    type: 'seasonal_championship',
    title: 'Seasonal Championship',
    description:
      'The 256 top-rated teams of the season, by invitation. A double-elimination championship: nobody is out before a second defeat.',
    format: 'double_elim',
    capacity: 256,
    bestOf: 5,
    roundTimeoutMs: 60 * MINUTE_MS,
    registration: { minLevel: 15, minRating: 1700, requireTutorialComplete: true, capacity: 256, allowBotFill: false },
    prizes: {
      totalCoins: 150000,
      slots: [
        { placements: [1], coins: 60000, titleFlair: 'Seasonal Champion' },
        { placements: [2], coins: 30000, titleFlair: 'Seasonal Finalist' },
        { placements: [3, 4], coins: 15000, titleFlair: 'Seasonal Semifinalist' },
        { placements: [5, 6, 7, 8], coins: 5000 },
        { placements: [9, 10, 11, 12, 13, 14, 15, 16], coins: 1250 },
      ],
    },
  },
  {
    id: 'friend_league_v1',
    type: 'friend_league',
    title: 'Friend League',
    description:
      'A round robin among the friends you invite, 4 to 16 seats as the host decides. Standings carry over each time the league meets again.',
    format: 'round_robin',
    capacity: 16,
    bestOf: 3,
    roundTimeoutMs: 24 * 60 * MINUTE_MS,
    registration: { minLevel: 0, minRating: 0, requireTutorialComplete: false, capacity: 16, allowBotFill: false },
    prizes: {
      totalCoins: 1500,
      slots: [
        { placements: [1], coins: 1000, titleFlair: 'Friend League Champion' },
        { placements: [2], coins: 500 },
      ],
    },
  },
  {
    id: 'open_bracket_v1',
    type: 'open_bracket',
    title: 'Open Bracket',
    description:
      'A private tournament that you host: single elimination for up to 32 teams, with a cosmetic prize from the reward pool.',
    format: 'single_elim',
    capacity: 32,
    bestOf: 1,
    roundTimeoutMs: 10 * MINUTE_MS,
    registration: { minLevel: 1, minRating: 0, requireTutorialComplete: false, capacity: 32, allowBotFill: true },
    prizes: {
      totalCoins: 800,
      slots: [
        { placements: [1], coins: 500, titleFlair: 'Open Bracket Winner' },
        { placements: [2], coins: 200 },
        { placements: [3, 4], coins: 50 },
      ],
    },
  },
] satisfies TournamentDefinition[])

export const findTournamentTemplate = (id: string): TournamentDefinition | undefined =>
  TOURNAMENT_DEFINITIONS.find((definition) => definition.id === id)
