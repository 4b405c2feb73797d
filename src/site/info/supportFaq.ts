/*
 * Holds questions and answers as plain data in the shape that SupportBody takes for its `faq`; the
 * import is type-only, so loading the list does not load the component.
 */
import type { Faq } from './SupportBody'

/**
 * SupportBody uses `q` as React key, so no question may occur twice, and numbers its test ids by
 * position, so inserting an entry shifts the ids of those after it. The answers describe how
 * tables, wallet, trophies and offline play behave, and nothing here ties them to that code, so
 * they must be updated by hand.
 */
export const SUPPORT_FAQ: readonly Faq[] = [
  {
    q: 'How do I invite friends to a private table?',
    a: 'Open Private Table from the lobby and create a table. Share its code or its link through a messenger, a social network, “Copy link”, or the share sheet of your device. The link takes your friends straight to the table.',
  },
  {
    q: 'Does the game cost anything?',
    a: 'No. It is virtual play only: no deposits, no withdrawals, no cash-out and no prizes in real money. Coins are virtual.',
  },
  {
    q: 'Can I play offline?',
    a: 'Quick Play against three computer players works without a connection once the game is open. Private tables need one, because they are played on the live game server.',
  },
  {
    q: 'Does my progress follow me to other devices?',
    a: 'Your name, your photo, your wallet and the count of your matches and wins do once you sign in, and with them the trophies First Hand, First Victory and Match Master. Missions, the season pass, the other trophies and the list of your latest matches stay on each device, and so does what you play as a guest.',
  },
  {
    q: 'Can my opponents see my hand?',
    a: 'No. The server tells nobody about other hands, the closed trump card or cards played face down until the rules reveal them.',
  },
  {
    q: 'How do I change my display name?',
    a: 'In Settings, under Account. The new name is kept as soon as you leave the field.',
  },
]
