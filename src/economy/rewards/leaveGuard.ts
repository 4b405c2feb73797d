import { MAX_ABSENCE_SECONDS } from '../../engine/wire/absence'
import { formatCount } from '../../shell/texts/numberTexts'
import { ABANDON_PENALTY_COINS } from '../catalogues/prices'

const ACTIVE_PHASES: readonly string[] = ['FIRST_ASKING', 'FIRST_ASKING_COMPLETE', 'PLAYING', 'INVALID_HAND']
const MIN_HUMANS = 2

export const hasOtherHumans = (humanSeatCount: number): boolean =>
  Number.isFinite(humanSeatCount) && humanSeatCount >= MIN_HUMANS

const isActiveMatchPhase = (phase: string | null | undefined): boolean => ACTIVE_PHASES.includes(phase ?? '')

/** Whether leaving the private table now has a penalty, because other humans are still playing. */
export function isLeavePenaltyActive(table: {
  readonly phase: string | null | undefined
  readonly humanSeatCount: number
  readonly matchEnded: boolean
}): boolean {
  return !table.matchEnded && isActiveMatchPhase(table.phase) && hasOtherHumans(table.humanSeatCount)
}

export const PRIVATE_LEAVE_DIALOG_COPY = Object.freeze({
  eyebrow: 'Private match',
  title: 'LEAVE ACTIVE MATCH?',
  body: `This private match is still in progress. If you leave now, a ${formatCount(ABANDON_PENALTY_COINS)} coin penalty may be applied and the table will continue safely with autoplay if needed.`,
  secondaryNote: 'Stay in the match to avoid the penalty.',
  leave: 'LEAVE MATCH',
  stay: 'STAY IN MATCH',
  footnote: `Server-authoritative: if you disconnect unintentionally, you have ${MAX_ABSENCE_SECONDS} seconds to return before the penalty applies. Confirming LEAVE MATCH abandons the seat and a Level 2 bot will continue the table.`,
  leavePending: 'LEAVING…',
})
