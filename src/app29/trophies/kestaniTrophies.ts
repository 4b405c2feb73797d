/*
 * Turns compact rows of text into one flat list of trophies, ordered bronze, silver, gold, royal,
 * and keeps a separate lookup of emblems by achievement id. `trophiesOf` adds the tier to each row
 * of a group, so the rows do not repeat it. The emblem strings are checked against the known
 * symbol names at compile time and are taken apart only when `TrophyMedal` draws them. Nothing
 * here tests whether a trophy has been won.
 */
import type { AchievementTier } from '../../accounts/career/achievements'
import type { Emblem } from './TrophyMedal'

export type KestaniTrophy = {
  /**
   * Unique in the list: the first letter of the tier and a two-digit number, such as b01 to b12
   * for bronze. Continue the numbering when adding one, since no type or check would catch a
   * duplicate.
   */
  readonly id: string
  /**
   * Comes from the group and not from the row, so moving a row to another group changes its tier
   * while its id keeps the old letter.
   */
  readonly tier: AchievementTier
  readonly name: string
  /**
   * Plain text. A number in it is written separately from the one in the emblem, so change both
   * together: s11 says "Play ten hands" and has the emblem "hand 10".
   */
  readonly hint: string
  /**
   * `TrophyMedal` splits this at spaces: "trick +1" gives the symbol `trick` and the text "+1",
   * while "hand" gives no text at all. Only the first two parts are used, so the text itself must
   * not contain a space. "swords 0" still shows its 0, because the string "0" is truthy.
   */
  readonly emblem: Emblem
}

/**
 * The order of the parts matters. Id, name and hint are all strings, so swapping two of them still
 * compiles; only the emblem has a type that would reject a wrong text.
 */
type TrophyEntry = readonly [id: string, name: string, hint: string, emblem: Emblem]

/**
 * Gives every row of a group the same tier. For 'gold', the row `['g02', 'Bid 25', …, 'bid 25']`
 * becomes an object with id "g02", tier "gold" and emblem "bid 25". The order of the rows is kept.
 */
const trophiesOf = (tier: AchievementTier, entries: readonly TrophyEntry[]): KestaniTrophy[] =>
  entries.map(([id, name, hint, emblem]) => ({ id, tier, name, hint, emblem }))

/** Trophies planned for a later season. */
export const KESTANI_TROPHIES: readonly KestaniTrophy[] = [
  ...trophiesOf('bronze', [
    ['b01', 'First Hand', 'Play one full hand of Kestani 29.', 'hand'],
    ['b02', 'First Trick', 'Take your first trick.', 'trick'],
    ['b03', 'First Win', 'Win your first match of Kestani 29.', 'cup'],
    ['b04', 'Bid Once', 'Make a bid of your own.', 'bid'],
    ['b05', 'Call Trump', 'Choose the trump for your side.', 'trump'],
    ['b06', 'Partner Found', 'Finish a match with your partner.', 'partners'],
    ['b07', 'Three Hands', 'Play three hands of Kestani 29.', 'hand 3'],
    ['b08', 'Quick Play', 'Start a Quick Play match.', 'bolt'],
    ['b09', 'Private Table', 'Join a private Kestani 29 table.', 'table'],
    ['b10', 'Settings Tour', 'Open the settings of Kestani 29.', 'gear'],
    ['b11', 'Rules Scholar', 'Read all chapters of the rulebook.', 'book'],
    ['b12', 'Match Summary', 'Read the summary of a finished match.', 'list'],
  ]),
  ...trophiesOf('silver', [
    ['s01', 'High Bidder', 'Win a hand after bidding 19 or higher.', 'bid 19+'],
    ['s02', 'Hidden Haul', 'Win a hand whose trump stays hidden.', 'hidden'],
    ['s03', 'Last-Trick Bonus', 'Win the last trick for its extra point.', 'trick +1'],
    ['s04', 'Open Trump', 'Win after the bid is raised past 21.', 'openTrump 21+'],
    ['s05', 'Comeback', 'Win a match after trailing by four life points.', 'rise'],
    ['s06', 'Five-Day Streak', 'Play on five days in a row.', 'days 5'],
    ['s07', "Partner's Pride", 'Win a hand in which your partner takes most tricks.', 'partners ★'],
    ['s08', "Dealer's Edge", 'Win a hand that you dealt.', 'dealer'],
    ['s09', 'Cool Head', 'Win a hand by a single point.', 'scales +1'],
    ['s10', 'Trump Caller', 'Choose the trump in ten hands.', 'trump 10'],
    ['s11', 'Ten Hands', 'Play ten hands of Kestani 29.', 'hand 10'],
    ['s12', 'Bot Beater', 'Beat the Standard bot in Quick Play.', 'robot'],
    ['s13', 'Trick Strategist', 'Take five tricks of one hand yourself.', 'trick 5'],
    ['s14', 'Patient Bid', 'Pass the first auction and win the second.', 'hourglass'],
    ['s15', 'Quiet Win', 'Win a hand without bidding.', 'quiet'],
    ['s16', 'Trump Master', 'Win ten hands with your own trump.', 'crownedTrump 10'],
  ]),
  ...trophiesOf('gold', [
    ['g01', 'Shutout', 'Win a match without losing a life point.', 'shield'],
    ['g02', 'Bid 25', 'Win a hand after bidding exactly 25.', 'bid 25'],
    ['g03', 'Royal Ladder', 'Reach the Gold division of the ladder.', 'ladder'],
    ['g04', 'Trump Sweep', 'Sweep all eight tricks in a hand.', 'sweep 8'],
    ['g05', 'Hidden Crown', 'Win a bid of 21 or more with the trump hidden throughout.', 'hiddenCrown 21+'],
    ['g06', 'Quick-Play Streak', 'Win five Quick Play matches in a row.', 'bolt 5'],
    ['g07', 'Veteran', 'Reach Level 10 in Kestani 29.', 'stripes 10'],
    ['g08', 'Iron Bidder', 'Bid 19+ in five consecutive hands.', 'anvil 19+'],
    ['g09', 'Partner Symphony', 'Win three hands in a row with your partner.', 'music 3'],
    ['g10', 'Trump Architect', 'Win with each of the four suits as trump.', 'suits'],
    ['g11', 'No-Mercy', 'Leave your opponents without a point in a hand.', 'swords 0'],
    ['g12', 'Comeback King', 'Win a match with one life point left.', 'heart 1'],
    ['g13', 'Last-Trick Hero', 'Decide a hand by winning its last trick.', 'flag'],
    ['g14', 'Hand Hundred', 'Play one hundred hands of Kestani 29.', 'hand 100'],
  ]),
  ...trophiesOf('royal', [
    ['r01', "Maharaja's Bid", 'Bid 28 and win the hand.', 'crown 28'],
    ['r02', 'Throne', 'Reach Level 25 in Kestani 29.', 'throne 25'],
    ['r03', 'Partnership Saga', 'Win one hundred matches with your partner.', 'partners 100'],
    ['r04', 'Year-Round', 'Play Kestani 29 in every month of a year.', 'days 12'],
    ['r05', 'Trump Sovereign', 'Win one hundred hands with your own trump.', 'crownedTrump 100'],
    ['r06', 'Quick-Play Crown', 'Win one hundred Quick Play matches.', 'bolt 100'],
    ['r07', 'Five-Bot Sweep', 'Win five matches in a row against Master bots.', 'robot 5'],
    ['r08', 'The Founder', 'Play Kestani 29 in its launch season.', 'laurel'],
  ]),
]

/** Emblems of the achievements that players can already earn in Kestani 29, by achievement id. */
export const ACHIEVEMENT_EMBLEMS: Readonly<Partial<Record<string, Emblem>>> = {
  ach_first_hand: 'hand',
  ach_first_win: 'cup',
  ach_perfect_bid: 'target',
  ach_royal_match: 'crown',
  ach_trick_streak_7: 'trick 7',
  ach_match_master: 'cup 10',
}
