import type { CalendarEvent } from '../calendar/eventCalendar'
import type { PhaseStatus } from '../calendar/phaseStatus'
import { phaseWindowLabel, utcDayLabel } from '../calendar/phaseWindowLabel'
import { CHECKING_ENTRY_TEXT, entryReasonMessage } from '../entry/entryReasons'
import type { OwnEntryState } from '../entry/ownCups'
import { roundName } from '../liveBracket/roundName'
import type { SeededCup } from '../liveBracket/useSeededCups'
import { compactSignedText, wholeNumberText } from '../prizes/coinTexts'
import { currentPhaseOf, ordinalLabel, seedingRuleText } from './detailTexts'

/** The player's status in an event and the next step. */
export type EntryStep = {
  readonly label: string
  readonly note: string
  /** What the button does. Without this field, no button is shown. */
  readonly buttonAction?: 'enter' | 'retry'
  readonly tone: 'gold' | 'green' | 'quiet'
  readonly ariaLabel?: string
  /** Price next to the label, such as "2.5k/player". */
  readonly price?: string
  /** Name of the player's partner, or a placeholder before the pairs are drawn. Undefined if there is no partner. */
  readonly partner?: string
}

const UNKNOWN_PARTNER = 'a drawn partner'
const CONFIRMING_TEXT = 'The results are being confirmed.'

/** Returns a text about the refunded entry fee. It includes the reason once the cup is loaded. */
function refundText({ entryCoinsPerPlayer }: CalendarEvent, cup?: SeededCup | null): string {
  const coins = `your ${wholeNumberText(entryCoinsPerPlayer)} coins came back`
  if (cup?.isCancelled) return `This event was cancelled, and ${coins}.`
  return cup ? `No partner was left for you when the cup was drawn, so ${coins}.` : `You do not play, and ${coins}.`
}

const entryStatus = (label: string, note: string, partner?: string): EntryStep => ({
  label,
  note,
  partner,
  tone: 'quiet',
})

type Situation = { event: CalendarEvent; status: PhaseStatus; ownEntry: OwnEntryState; cup?: SeededCup | null }

export function entryStep(situation: Situation): EntryStep {
  const { event, status, ownEntry, cup } = situation
  if (ownEntry.kind === 'entered' && ownEntry.isRefunded) return entryStatus('Entry refunded', refundText(event, cup))
  const phase = currentPhaseOf(status)
  if (phase?.key === 'open') return openRoundStep(situation, status.kind === 'live')
  if (status.kind === 'awaited') return entryStatus(status.phase.name, CHECKING_ENTRY_TEXT)
  if (ownEntry.kind === 'entered') return ownStep(situation, ownEntry)
  const label = phase ? `${phase.name} · ${status.kind === 'live' ? 'auto-advance' : 'soon'}` : 'Event closed'
  switch (ownEntry.kind) {
    case 'unknown':
      return entryStatus(label, CHECKING_ENTRY_TEXT)
    case 'unreadable':
      return { label: 'Try again', note: 'Your entry could not be read.', buttonAction: 'retry', tone: 'quiet' }
    default: {
      if (!phase) {
        const overText = 'This event is over.'
        if (!cup || cup.isCancelled) return entryStatus(label, overText)
        return entryStatus(
          label,
          `${overText} ${cup.isPaid ? 'Its last matches stand under Bracket.' : CONFIRMING_TEXT}`,
        )
      }
      const closedText = `Entries closed on ${utcDayLabel(event.phases[0].endsAtIso)}.`
      const next =
        ownEntry.kind === 'guest' ? 'Entered? Sign in to see how you stand.' : 'Follow the cup under Bracket.'
      return entryStatus(label, `${closedText} ${next}`)
    }
  }
}

function openRoundStep({ event, ownEntry }: Situation, isLive: boolean): EntryStep {
  if (ownEntry.kind === 'entered')
    return {
      label: entryReasonMessage('ENTERED'),
      note: seedingRuleText(event),
      buttonAction: 'enter',
      tone: 'green',
      partner: UNKNOWN_PARTNER,
    }
  const { entryCoinsPerPlayer } = event
  const label = isLive ? 'Enter Open Round' : 'Pre-register'
  const offer = {
    label,
    ariaLabel: `${label} for ${wholeNumberText(entryCoinsPerPlayer)} Velmora Coins per player, paid once at registration`,
    price: `${compactSignedText(entryCoinsPerPlayer)}/player`,
    partner: UNKNOWN_PARTNER,
  }
  // The entry button works before the player's entry is loaded, because the server never charges the fee twice.
  if (isLive && ownEntry.kind === 'unknown')
    return { ...offer, note: CHECKING_ENTRY_TEXT, buttonAction: 'enter', tone: 'quiet' }
  if (ownEntry.kind === 'unreadable')
    return { ...offer, note: 'Your entry could not be read. Nobody pays twice.', buttonAction: 'enter', tone: 'quiet' }
  return { ...offer, note: 'Paid once · no extra round fees', buttonAction: 'enter', tone: isLive ? 'gold' : 'quiet' }
}

/** Returns the status and next step of an entered player after the open round. */
function ownStep({ event, status, cup }: Situation, ownEntry: Extract<OwnEntryState, { kind: 'entered' }>): EntryStep {
  const { match, partner = null, prizeCoins, isSeeded, finalRank } = ownEntry
  if (!isSeeded) return entryStatus("You're in", 'The Open Round is over. The pairs are being drawn.', UNKNOWN_PARTNER)
  if (!match) {
    const players = cup ? `${cup.players} best` : 'best'
    return entryStatus('Not drawn', `The ${players} of the standings play the cup, and you were not among them.`)
  }

  const pair = partner ?? 'your partner'
  const prize = prizeCoins > 0 ? `You won ${wholeNumberText(prizeCoins)} coins.` : null
  const isPlacement = match.phaseKey === 'final' && match.round === 1
  if (match.result && isPlacement && finalRank !== null) {
    const rank = `${ordinalLabel(finalRank)} place`
    return {
      label: match.result === 'unplayed' ? `Shared ${rank}` : rank,
      note: prize ?? 'The prizes follow when all results are confirmed.',
      tone: 'green',
      partner: pair,
    }
  }
  if (match.result && match.result !== 'won')
    return entryStatus(`Out · ${roundName(match)}`, prize ?? 'Your cup is over. Follow the others under Bracket.', pair)
  const window = event.phases.find(({ key }) => key === match.phaseKey)
  const phase = currentPhaseOf(status)
  // The match was played, but its result or that of the match before is not known yet.
  if (!window || !phase || event.phases.indexOf(phase) > event.phases.indexOf(window))
    return { label: roundName(match), note: CONFIRMING_TEXT, tone: 'green', partner: pair }
  const next = `${phaseWindowLabel(window)}. The organisers arrange the match and enter its result: no table opens here.`
  return { label: `You play · ${roundName(match)}`, note: next, tone: 'green', partner: pair }
}
