/*
 * Holds the texts of the landing page for the rules, modes, bot tiers, reasons and friends cards.
 * The scenes map over these lists in array order, so the order here is the order on the page. Some
 * values do more than appear as text: ids and titles end up in React keys and test ids, and a
 * picture name becomes part of an image address.
 */
import type { ReactNode } from 'react'

type RuleStep = { readonly id: StepId; readonly title: string; readonly body: string }
/**
 * These ids are also the keys of the pictures in StepPicture, so an id added here needs a drawing
 * there.
 */
export type StepId = 'seats' | 'cards' | 'bid' | 'trump' | 'trick' | 'count'

/**
 * HowScene numbers the steps by their position, so moving an entry also changes its number:
 * 'seats' at index 0 gets a 1. The bids in the text match those drawn in the 'bid' picture, 16 to
 * 19 and 21 to 28, and have to change along with it.
 */
export const KESTANI_HOW_TO_STEPS: readonly RuleStep[] = [
  {
    id: 'seats',
    title: 'Sit at the table',
    body: 'Four players, two partnerships: seats 1 and 3 against 2 and 4, partners across from each other. The deal moves on anti-clockwise after every hand.',
  },
  {
    id: 'cards',
    title: 'Receive eight cards',
    body: 'Eight cards for each player, in two rounds of four, and you see only your own. The deck has 32: 7 through Ace in all four suits.',
  },
  {
    id: 'bid',
    title: 'Bid sixteen to twenty-eight',
    body: 'Say how many points your team will take in the eight tricks: 16 to 19 on the first four cards, 21 to 28 once you hold all eight. Raise or pass. The highest bidder names the trump.',
  },
  {
    id: 'trump',
    title: 'Pick a hidden Kestani',
    body: 'The highest bidder marks one card of their hand, and its suit is trump. It stays hidden until a trump is played face down on a suit that its player cannot follow.',
  },
  {
    id: 'trick',
    title: 'Play eight tricks',
    body: 'Follow suit if you can, otherwise play what you like. The highest card of the suit that was led takes the trick, unless a trump has come to light.',
  },
  {
    id: 'count',
    title: 'Race to twenty-nine',
    body: 'Jacks count 3, nines 2, Aces and tens 1: 28 points in every hand. Whoever takes the last trick scores one more, and that makes 29.',
  },
]

type GameMode = {
  /**
   * ModesScene uses the title as React key and, through slugOf, in the test id, so it must be
   * unique. 'Private Table' gives `kestani29-mode-private-table`, and a new wording changes that
   * test id.
   */
  readonly title: string
  readonly titleBn: string
  readonly body: string
  /** File name of the picture. */
  readonly pictureFile: string
  /**
   * Adds the 'Coming soon' chip and changes nothing else on the card. Leave it out for a mode that
   * can be played.
   */
  readonly isComing?: boolean
}

/**
 * The picture is a bare name without folder or ending: 'quickplay' is loaded from
 * `/kestani-art/quickplay.webp`. KestaniModeTile builds the same addresses from its tile ids, so
 * replacing one of these images changes the lobby too.
 */
export const KESTANI_LANDING_MODES: readonly GameMode[] = [
  {
    title: 'Quick Play vs Bots',
    titleBn: 'বটের সাথে খেলো',
    pictureFile: 'quickplay',
    body: 'Sit down, pick a tier, take a hand. Three computer players are always there, and nobody to wait for.',
  },
  {
    title: 'Private Table',
    titleBn: 'ব্যক্তিগত টেবিল',
    pictureFile: 'private',
    body: 'Share a short code and seat three friends. Smart bots will take the chairs that are still empty when the time is up.',
    isComing: true,
  },
  {
    title: 'Practice Hand',
    titleBn: 'অভ্যাস হাত',
    pictureFile: 'learn',
    body: 'One hand at your own pace: pause it, take a card back, and look again at the trick that lost the bid.',
    isComing: true,
  },
]

/**
 * The reserve is the number of points a bot wants beyond the bid before it raises. By these texts,
 * a raise to 18 takes 20 points for Casual, 19 for Pro and 18 for Elite. The hints in
 * KESTANI_TIER_CHIPS tell the same for the lobby and have to agree. TiersScene puts the name in
 * lower case into the test id.
 */
export const KESTANI_BOT_TIERS = [
  {
    pip: 'I',
    name: 'Casual',
    meta: 'Two in reserve',
    body: 'All tiers leave most contracts at 16. To raise, Casual wants two points more than the bid.',
  },
  {
    pip: 'II',
    name: 'Pro',
    meta: 'One in reserve',
    body: 'It gives points to tricks that its partner wins, and raises with one point to spare, so a little sooner.',
  },
  {
    pip: 'III',
    name: 'Elite',
    meta: 'None in reserve',
    body: 'The strongest tier: it leads cards that nothing can beat, and gives points to tricks that its partner wins. It raises soonest, too.',
  },
] as const

/**
 * The flag iconBengali tells WhyScene to wrap the icon in Bn; it is set for the two icons written
 * in Bengali digits. Titles serve as keys and test ids here as well, so they must differ.
 */
export const KESTANI_REASONS = [
  {
    icon: '২৯',
    iconBengali: true,
    title: 'Race-to-29 ruleset',
    body: '28 from the cards and one for the last trick, fixed and never rescaled, as it is played at the family table.',
  },
  {
    icon: 'K',
    iconBengali: false,
    title: 'Hidden Kestani',
    body: 'The trump stays hidden until one is played face down. Until then every lead is a question, and no bluff answers it.',
  },
  {
    icon: '♣',
    iconBengali: false,
    title: 'Premium bots',
    body: 'They remember every card they have seen and help their partner. Three tiers, and Elite plays its cards best.',
  },
  {
    icon: '৪',
    iconBengali: true,
    title: 'Four-player partnership',
    body: 'Two teams of two who speak across the table through their cards, never through chat. Pure skill, no gambling.',
  },
] as const

type FriendsCard = {
  /**
   * Key and test id come from this id and not from the title, so a card can be reworded without
   * breaking either.
   */
  readonly id: string
  readonly title: string
  readonly titleBn: string
  /**
   * A node instead of a string, because the card on the sibling games has emphasis inside its
   * sentence.
   */
  readonly body: ReactNode
  readonly isComing?: boolean
}

export const KESTANI_FRIENDS_SCENE: readonly FriendsCard[] = [
  {
    id: 'private-tables',
    title: 'Private Tables',
    titleBn: 'ব্যক্তিগত টেবিল',
    body: 'A short code for three friends, and smart bots in the chairs of those who are late. Voice chat is planned as well.',
    isComing: true,
  },
  {
    id: 'cross-device',
    title: 'Cross-device',
    titleBn: 'সবখানে চলবে',
    body: 'Sign in, and your name, your coins and your latest matches are there on every device that you play on.',
  },
  {
    id: 'trump-family',
    title: 'Sibling games',
    titleBn: 'ভাইবোনের খেলা',
    body: (
      <>
        Orvelle Games keeps <em>a family of hidden-trump games</em>: <b>Velmora 304</b>, <b>Kestani 29</b> and, still in
        the making, <b>Drevane 56</b>.
      </>
    ),
  },
]
