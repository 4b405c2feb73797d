/*
 * Holds the support questions of Kestani 29 with their answers as constant data, each entry in the
 * shape of the shared Faq type. Nothing is computed here: the rules and numbers in the answers are
 * plain text, so they do not follow a change made elsewhere in the program.
 */
import type { Faq } from '../../site/info/SupportBody'

/**
 * The bid ranges and card points are also spelled out in KESTANI_HOW_TO_STEPS of the landing page,
 * so a change of wording or numbers belongs in both places. The sum behind the first answer: a
 * suit holds a Jack, a Nine, an Ace and a Ten, which is 3 + 2 + 1 + 1 = 7, four suits make 28, and
 * the last trick lifts it to 29.
 */
export const KESTANI_SUPPORT_FAQ: readonly Faq[] = [
  {
    q: 'How do I win a hand?',
    a: 'The bidding partnership wins when the points it captures reach its bid. A Jack brings 3, a Nine 2, an Ace and a Ten 1 each: 28 in the deck, and the last trick adds 1, so that a hand is worth 29.',
  },
  {
    q: 'How does bidding work in Kestani 29?',
    a: 'Bids run from 16 to 28 in turn: 16 to 19 on your first four cards, 21 to 28 once you hold all eight. The highest bidder picks one card of their hand, and its suit is the hidden trump.',
  },
  {
    q: 'When is the hidden trump card revealed?',
    a: 'Whoever cannot follow the led suit plays face down. If such a card turns out to be a trump, the trump suit is shown to everybody at once and beats all other suits from then on.',
  },
  {
    q: "Are my partner's cards visible to me?",
    a: 'No. You see your own hand and the cards on the table. Your partner, your opponents and the hidden trump show theirs only when the rules reveal them.',
  },
  {
    q: 'Does Kestani 29 cost anything to play?',
    a: 'No. It is virtual play only: no deposits, no withdrawals, no cash-out and no prizes in real money. Coins are a soft currency.',
  },
  {
    q: 'How do I invite friends to a private table?',
    a: 'Private tables of Kestani 29 are coming soon. When they open, you create one from the lobby and share its six-character code or its link.',
  },
  {
    q: 'Can I play offline?',
    a: 'Quick Play against three computer players needs no connection once the game is open, on the web and in the phone app. Signed in, you have its coins and its result on your account as soon as you are online again.',
  },
  {
    q: 'Will my progress sync across devices?',
    a: 'Your profile, your coins, your matches and wins follow your account once you sign in; Replays lists the latest ones on every device. So do the trophies First Hand, First Victory and Match Master. The other three stay on the device on which you won them, and so does everything that you play as a guest.',
  },
]
