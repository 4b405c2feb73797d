import { type KeyboardEvent, useRef } from 'react'
import type { CardView, TableHandlers } from '../../engine/view/tableView'
import { hasFocusJustMoved } from '../hand/requestFocus'
import { useFocusOnRequest } from '../hand/useFocusOnRequest'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { TableModal } from './TableModal'
import { TrumpPick } from './TrumpPick'
import '../notices/modalParts.css'
import './OpenClosedModal.css'

interface OpenClosedModalProps {
  /** True if the local player has won the bidding. */
  isLocal: boolean
  bidder: string
  timerSec?: number
  on: Pick<TableHandlers, 'onChooseOpenClosed'>
  openAllowed?: boolean
  /** Whether the bid is high enough for an open trump suit. `openAllowed` is false if another rule forbids it. */
  isBidHighEnough?: boolean
  /** The cards from which the player selects the trump card. Empty in games that select it together with the bid. */
  candidates?: readonly CardView[]
  pickedTrump?: CardView
}

const URGENT_FROM_SEC = 5

/**
 * The dialog in which the winner of the bidding decides whether the trump suit is open (visible to all) or closed. The
 * other players see that the table is waiting for this decision.
 */
export function OpenClosedModal(props: OpenClosedModalProps) {
  return props.isLocal ? <TrumpModeChoice {...props} /> : <WaitingForChoice {...props} />
}

/**
 * Selecting the trump card with Enter moves the focus to the button "Closed". The same key press must not activate it.
 */
function ignoreEarlyKey(event: KeyboardEvent) {
  if (event.key === 'Enter' && (event.repeat || hasFocusJustMoved())) event.preventDefault()
}

function TrumpModeChoice(props: OpenClosedModalProps) {
  const { timerSec, on, openAllowed = true, isBidHighEnough = false, candidates = [], pickedTrump } = props
  const cx = useCx()
  const closedButton = useRef<HTMLButtonElement>(null)
  useFocusOnRequest(candidates.length > 0 && pickedTrump ? 'mode' : null, () => closedButton.current)
  const { closedOnlyTexts } = useRuleProfile()
  const texts = openAllowed ? null : closedOnlyTexts
  const seconds = timerSec ?? 0
  const title = texts?.title ?? 'How do you want to play your trump?'
  const line = texts?.bidderText(timerSec ?? 10, isBidHighEnough) ?? `Closed is default. ${timerSec ?? 10} s to choose.`
  // `time` is the part of the text with the remaining seconds. It is for screen readers only, because the timer shows
  // the seconds to all others.
  const [rule, time] = line.split(/ (?=\d+ s )/)
  return (
    <TableModal
      label={title}
      className={cx('pt-oc-modal')}
      testId="open-closed-modal"
      data={{ 'data-open-allowed': String(openAllowed) }}
      requiresCardSelection={candidates.length > 0}
    >
      <span className={cx('pt-ribbon')}>TRUMP DECISION</span>
      <p className={cx('pt-oc-modal__eyebrow')}>You won the bid</p>
      <h2>{title}</h2>
      <div className={cx('pt-oc-modal__time')}>
        <p className={cx('pt-oc-modal__line')}>
          {rule} <span className="v-unseen">{time}</span>
        </p>
        <p className={cx('pt-oc-modal__clock')} data-urgent={seconds <= URGENT_FROM_SEC || undefined} translate="no">
          ⏱ 0:{String(seconds).padStart(2, '0')}
        </p>
      </div>
      {candidates.length > 0 && <TrumpPick picked={pickedTrump} />}
      <div className={cx('pt-oc-modal__choices')}>
        {openAllowed && (
          <button
            type="button"
            className={cx('pt-oc-choice')}
            data-testid="tcp-open"
            onClick={() => on.onChooseOpenClosed('OPEN')}
          >
            <OpenCardIcon />
            <b>OPEN</b>
            <span>Reveal trump suit</span>
          </button>
        )}
        <button
          ref={closedButton}
          type="button"
          className={cx('pt-oc-choice', 'pt-oc-choice--closed')}
          data-testid="tcp-closed"
          onKeyDown={ignoreEarlyKey}
          onClick={() => on.onChooseOpenClosed('CLOSED')}
        >
          <ClosedCardIcon />
          <b>CLOSED</b>
          <span>Hidden until played</span>
          {openAllowed && <i>DEFAULT</i>}
        </button>
      </div>
    </TableModal>
  )
}

function WaitingForChoice({ bidder, timerSec, openAllowed = true }: OpenClosedModalProps) {
  const cx = useCx()
  const { closedOnlyTexts } = useRuleProfile()
  const texts = openAllowed ? null : closedOnlyTexts
  const title = texts?.otherPlayersText(bidder) ?? `${bidder} is choosing OPEN or CLOSED`
  return (
    <TableModal label={title} className={cx('pt-oc-modal', 'pt-oc-modal--waiting')}>
      <p className={cx('pt-oc-modal__eyebrow')}>Trump decision</p>
      <h2>{title}</h2>
      <p className={cx('pt-oc-modal__clock')} translate="no">
        ⏱ {timerSec ?? 0} s
      </p>
    </TableModal>
  )
}

const CARD_OUTLINE = { x: 7, y: 3, width: 26, height: 36, rx: 3.5 }

function OpenCardIcon() {
  return (
    <svg viewBox="0 0 40 42" aria-hidden="true">
      <rect {...CARD_OUTLINE} fill="#fffaf0" />
      <path
        d="M20 12c5 5 9 7.600 9 11.500a4.300 4.300 0 0 1-7.600 2.700l1.300 4.800h-5.400l1.300-4.800A4.300 4.300 0 0 1 11 23.500C11 19.600 15 17 20 12z"
        fill="#14110b"
      />
    </svg>
  )
}

function ClosedCardIcon() {
  return (
    <svg viewBox="0 0 40 42" aria-hidden="true">
      <rect {...CARD_OUTLINE} fill="#12396b" stroke="#f1d27a" strokeWidth={1.5} />
      <path d="M16 20v-3a4 4 0 0 1 8 0v3" fill="none" stroke="#f1d27a" strokeWidth={2} />
      <rect x={14} y={20} width={12} height={9} rx={1.5} fill="#f1d27a" />
    </svg>
  )
}
