/** The sections of the schema file. A table or function belongs to the first section whose pattern matches its name. */
const SECTIONS: readonly (readonly [title: string, names: RegExp])[] = [
  ['Prices', /_prices$|^amounts?$|^ad_placements$|bonus(es|_coins)$|^wheel_slots?$|prize_(shares|pool)$|^progress_xp$/],
  ['Testers', /tester|closed_test/],
  ['Figures for operators', /founder|quality|percent$|^per$|_funnel_v1|^notification_outbox/],
  ['Notifications', /notification/],
  ['Advertisements', /^ad_|_ad_|_ads_|base36/],
  ['Cups', /tournament|cups|cup_|bracket|pair$|prize|standings|deserted|team_of/],
  ['Kestani 29', /kestani29/],
  ['Leaving a match', /abandon|cooldown|leaving|old_devices/],
  ['Rooms', /room(?!_for)|spectator|server_match|seat_head/],
  ['Clubs', /club|membership/],
  ['Friends', /friend/],
  ['Referrals', /referral/],
  ['Card backs and decks', /card_back|deck/],
  ['First steps', /onboarding/],
  ['Daily bonus and wheel', /daily_(bonus|wheel|claim|spin)|bonus_coins|streak|wheel/],
  ['Matches and ranks', /match|rank|rate|season|player_stats/],
  ['Wallet', /wallet|money|balances|activity|progress/],
  ['Accounts', /profile|photo|^users$|^objects$|^buckets$|new_user|career/],
  ['Common ground', /./],
]

const FIRST_SECTIONS = ['Common ground', 'Accounts', 'Prices', 'Wallet', 'Daily bonus and wheel']

const titles = SECTIONS.map(([title]) => title)

/** The sections in the order of the schema file: first those that a new developer needs, last those for operators. */
export const SECTION_TITLES: readonly string[] = [
  ...FIRST_SECTIONS,
  ...titles.filter((title) => !FIRST_SECTIONS.includes(title)).reverse(),
]

export function sectionOf(name: string): string {
  return SECTIONS.find(([, names]) => names.test(name))?.[0] ?? 'Common ground'
}
