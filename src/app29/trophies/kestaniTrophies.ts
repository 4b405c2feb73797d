import type { AchievementTier } from '../../accounts/career/achievements'

export type KestaniTrophy = {
  readonly id: string
  readonly tier: AchievementTier
  readonly name: string
  readonly hint: string
}

type Entry = readonly [id: string, name: string, hint: string]

const shelf = (tier: AchievementTier, entries: readonly Entry[]): KestaniTrophy[] =>
  entries.map(([id, name, hint]) => ({ id, tier, name, hint }))

/** What can be won in a later season. */
export const KESTANI_TROPHIES: readonly KestaniTrophy[] = [
  ...shelf('bronze', [
    ['b01', 'First Hand', 'Play one full hand of Kestani 29.'],
    ['b02', 'First Trick', 'Take your first trick.'],
    ['b03', 'First Win', 'Win your first match of Kestani 29.'],
    ['b04', 'Bid Once', 'Make a bid of your own.'],
    ['b05', 'Call Trump', 'Choose the trump for your side.'],
    ['b06', 'Partner Found', 'Finish a match with your partner.'],
    ['b07', 'Three Hands', 'Play three hands of Kestani 29.'],
    ['b08', 'Quick Play', 'Start a Quick Play match.'],
    ['b09', 'Private Table', 'Join a private Kestani 29 table.'],
    ['b10', 'Settings Tour', 'Open the settings of Kestani 29.'],
    ['b11', 'Rules Scholar', 'Read all chapters of the rulebook.'],
    ['b12', 'Match Summary', 'Read the summary of a finished match.'],
  ]),
  ...shelf('silver', [
    ['s01', 'High Bidder', 'Win a hand after bidding 19 or higher.'],
    ['s02', 'Hidden Haul', 'Win a hand whose trump stays hidden.'],
    ['s03', 'Last-Trick Bonus', 'Win the last trick for its extra point.'],
    ['s04', 'Open Trump', 'Win after the bid is raised past 21.'],
    ['s05', 'Comeback', 'Win a match after trailing by four life points.'],
    ['s06', 'Five-Day Streak', 'Play on five days in a row.'],
    ['s07', "Partner's Pride", 'Win a hand in which your partner takes most tricks.'],
    ['s08', "Dealer's Edge", 'Win a hand that you dealt.'],
    ['s09', 'Cool Head', 'Win a hand by a single point.'],
    ['s10', 'Trump Caller', 'Choose the trump in ten hands.'],
    ['s11', 'Ten Hands', 'Play ten hands of Kestani 29.'],
    ['s12', 'Bot Beater', 'Beat the Standard bot in Quick Play.'],
    ['s13', 'Trick Strategist', 'Take five tricks of one hand yourself.'],
    ['s14', 'Patient Bid', 'Pass the first auction and win the second.'],
    ['s15', 'Quiet Win', 'Win a hand without bidding.'],
    ['s16', 'Trump Master', 'Win ten hands with your own trump.'],
  ]),
  ...shelf('gold', [
    ['g01', 'Shutout', 'Win a match without losing a life point.'],
    ['g02', 'Bid 25', 'Win a hand after bidding exactly 25.'],
    ['g03', 'Royal Ladder', 'Reach the Gold division of the ladder.'],
    ['g04', 'Trump Sweep', 'Sweep all eight tricks in a hand.'],
    ['g05', 'Hidden Crown', 'Win a bid of 21 or more with the trump hidden throughout.'],
    ['g06', 'Quick-Play Streak', 'Win five Quick Play matches in a row.'],
    ['g07', 'Veteran', 'Reach Level 10 in Kestani 29.'],
    ['g08', 'Iron Bidder', 'Bid 19+ in five consecutive hands.'],
    ['g09', 'Partner Symphony', 'Win three hands in a row with your partner.'],
    ['g10', 'Trump Architect', 'Win with each of the four suits as trump.'],
    ['g11', 'No-Mercy', 'Leave your opponents without a point in a hand.'],
    ['g12', 'Comeback King', 'Win a match with one life point left.'],
    ['g13', 'Last-Trick Hero', 'Decide a hand by winning its last trick.'],
    ['g14', 'Hand Hundred', 'Play one hundred hands of Kestani 29.'],
  ]),
  ...shelf('royal', [
    ['r01', "Maharaja's Bid", 'Bid 28 and win the hand.'],
    ['r02', 'Throne', 'Reach Level 25 in Kestani 29.'],
    ['r03', 'Partnership Saga', 'Win one hundred matches with your partner.'],
    ['r04', 'Year-Round', 'Play Kestani 29 in every month of a year.'],
    ['r05', 'Trump Sovereign', 'Win one hundred hands with your own trump.'],
    ['r06', 'Quick-Play Crown', 'Win one hundred Quick Play matches.'],
    ['r07', 'Five-Bot Sweep', 'Win five matches in a row against Master bots.'],
    ['r08', 'The Founder', 'Play Kestani 29 in its launch season.'],
  ]),
]
