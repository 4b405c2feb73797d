import { ABANDON_PENALTY_COINS } from '../../economy/catalogues/prices'
import { PRIVATE_LEAVE_DIALOG_COPY } from '../../economy/rewards/leaveGuard'
import { formatCount } from '../../shell/texts/numberTexts'

export type LeaveOccasion =
  /** Other humans are still playing. */
  | 'running'
  /** Other humans are still playing, but the player is a guest, who cannot lose coins. */
  | 'running-guest'
  /** All other players are bots. */
  | 'alone'
  /** The match has not started yet, or the next hand has not been dealt yet. */
  | 'between-hands'
  /** The host started the match although the player was not ready, and the player has made no move. */
  | 'started-unready'
  | 'match-over'

/** `joins-friend`: the player accepts an invitation to another table while other humans are still playing at this one. */
export type LeaveQuestion = LeaveOccasion | 'joins-friend'

type LeaveTexts = { title: string; body: string; secondaryNote: string; footnote?: string }

export const LEAVE_TEXTS: Readonly<Record<LeaveQuestion, LeaveTexts>> = {
  running: PRIVATE_LEAVE_DIALOG_COPY,
  'running-guest': {
    title: PRIVATE_LEAVE_DIALOG_COPY.title,
    body: 'This private match is still in progress. As a guest you lose no coins by leaving, but for a while you cannot open or join private tables on this device.',
    secondaryNote: 'Stay in the match to avoid the break.',
    footnote: 'Confirming LEAVE MATCH abandons the seat and a Level 2 bot will continue the table.',
  },
  'joins-friend': {
    title: PRIVATE_LEAVE_DIALOG_COPY.title,
    body: `This private match is still in progress. It ends for you once you have a seat at your friend's table. If you are signed in, this may cost ${formatCount(ABANDON_PENALTY_COINS)} coins.`,
    secondaryNote: 'If the table is full or closed, you can return to this match.',
  },
  alone: {
    title: 'LEAVE MATCH?',
    body: 'This is a private match with bot opponents only. Leaving now will end the match for you — no coin penalty applies because no other human player depends on your seat.',
    secondaryNote: 'Stay if you want to keep playing this hand.',
  },
  'between-hands': {
    title: 'LEAVE MATCH?',
    body: 'No hand is being played at this moment, so leaving now costs no coins. A computer player takes your seat, and the others play on.',
    secondaryNote: 'Stay if you want to play the next hand.',
  },
  'started-unready': {
    title: 'LEAVE MATCH?',
    body: 'This match began before you were ready, and you have not played yet, so leaving costs nothing. A computer player takes your seat, and the others play on.',
    secondaryNote: 'Stay if you want to play.',
  },
  'match-over': {
    title: 'LEAVE TABLE?',
    body: 'The match is over and its result is kept. Leaving costs nothing.',
    secondaryNote: 'Stay if you want to play again at this table.',
  },
}
