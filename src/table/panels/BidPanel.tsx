import { type CSSProperties, type KeyboardEvent, useEffect, useId, useRef, useState } from 'react'
import type { CardView, TableHandlers } from '../../engine/view/tableView'
import { useFocusOnRequest } from '../hand/useFocusOnRequest'
import { useCx } from '../profile/useCx'
import { useRuleProfile } from '../profile/useRuleProfile'
import { useStageFlag } from '../stage/stageFlags'
import { BidTimer } from './BidTimer'
import { bidPanelTitle } from './bidPanelTitle'
import './BidPanel.css'

interface BidPanelProps {
  /** True while players bid on their first four cards, false for the bids on all eight cards. */
  phase1: boolean
  /** The bid values that can be chosen, in ascending order. */
  values: readonly number[]
  selected?: number
  /** The highest value that the rules allow. Its button is highlighted. */
  hot: number
  /** The cards that can become the trump card. Empty unless the player has to select one. */
  candidates: readonly CardView[]
  pickedTrump?: CardView
  /** The name of the player who has to bid. The panel shows it only if this is another player. */
  bidder: string
  isLocal: boolean
  timerSec?: number
  timerTotal?: number
  canPass: boolean
  /** True if the player's team has made the highest bid. */
  isOwnBid?: boolean
  /** True if the partner cannot bid either once this player has passed. */
  passCountsForPartner?: boolean
  canConfirm: boolean
  on: Pick<TableHandlers, 'onSelectBidValue' | 'onPassBid' | 'onConfirmBid'>
}

/** The panel is wider if it shows at least this number of bid values. */
const WIDE_PANEL_MIN_BIDS = 7

const NO_VALUES_WARNING =
  '[BidPanel] active local bidder rendered with empty legalBidValues; adapter/derivation mismatch — falling back to non-clickable empty-state message.'

export function BidPanel(props: BidPanelProps) {
  const { phase1, values, bidder, isLocal, timerSec, timerTotal, canConfirm } = props
  const cx = useCx()
  const panel = useRef<HTMLElement>(null)
  useStageFlag('bids')
  useStageFlag('asking', isLocal)
  const find = (selector: string) => panel.current?.querySelector<HTMLElement>(selector)
  // The focus moves to the lowest value, or to the pass button if no bid is possible. It moves again after another
  // player's higher bid, unless it is on a button that still exists.
  useFocusOnRequest(isLocal ? `${phase1} ${values[0]}` : null, () =>
    find(':focus:not(:disabled)') ? null : (find('.pt-bid-chip') ?? find('.pt-bid-button')),
  )
  useFocusOnRequest(isLocal && canConfirm ? 'confirm' : null, () => find('.pt-bid-button--confirm'))
  const title = bidPanelTitle(phase1, values, useRuleProfile())
  const meaningId = useId()
  const caption = isLocal ? 'Your turn' : `${bidder} is bidding…`
  return (
    <section
      ref={panel}
      className={cx(
        'pt-bid-panel',
        !isLocal && 'pt-bid-panel--waiting',
        isLocal && values.length >= WIDE_PANEL_MIN_BIDS && 'pt-bid-panel--many',
      )}
      data-testid="bid-panel"
      data-active-bidder={bidder}
      data-is-local={isLocal}
    >
      <header className={cx('pt-bid-panel__head')}>
        <BidTimer timerSec={timerSec} timerTotal={timerTotal} />
        <div className={cx('pt-bid-panel__words')}>
          <h2 data-testid="bid-panel-title">{title}</h2>
          <p data-testid="bid-panel-caption">{caption}</p>
        </div>
        {isLocal && <BidButtons {...props} meaningId={meaningId} />}
      </header>
      {isLocal && <BidChoice {...props} meaningId={meaningId} />}
    </section>
  )
}

/**
 * Selecting the trump card with Enter moves the focus to "Confirm". If Enter is still held down, it must not confirm
 * the bid as well.
 */
function ignoreHeldKey(event: KeyboardEvent) {
  if (event.repeat && event.key === 'Enter') event.preventDefault()
}

/**
 * After another player's higher bid, the pass button ignores presses for this time. The player probably wanted to pass
 * on the previous bid, and passing cannot be undone.
 */
const NEW_BID_GUARD_MS = 350

/** `meaningId` is the id of the text that explains the selected bid. */
type BidPanelPartProps = BidPanelProps & { meaningId: string }

function BidButtons({ phase1, values, selected, canPass, canConfirm, on, meaningId }: BidPanelPartProps) {
  const cx = useCx()
  const bidRequestKey = `${phase1} ${values[0]}`
  const [seenQuestion, setSeenQuestion] = useState(bidRequestKey)
  const isNew = seenQuestion !== bidRequestKey
  useEffect(() => {
    const timer = setTimeout(() => setSeenQuestion(bidRequestKey), NEW_BID_GUARD_MS)
    return () => clearTimeout(timer)
  }, [bidRequestKey])
  return (
    <>
      <button
        type="button"
        className={cx('pt-button pt-bid-button')}
        data-testid="pass-bid"
        disabled={!canPass}
        // `aria-disabled` instead of `disabled`, because a button that becomes disabled loses the focus.
        aria-disabled={isNew || undefined}
        onClick={isNew ? undefined : on.onPassBid}
      >
        Pass
      </button>
      <button
        type="button"
        className={cx('pt-button pt-button--gold pt-bid-button pt-bid-button--confirm')}
        data-testid="confirm-bid"
        disabled={!canConfirm}
        aria-describedby={selected === undefined ? undefined : meaningId}
        onKeyDown={ignoreHeldKey}
        onClick={on.onConfirmBid}
      >
        {selected === undefined ? 'Confirm' : `Confirm ${selected}`}
      </button>
    </>
  )
}

function BidChoice(props: BidPanelPartProps) {
  const { values, selected, hot, isOwnBid, on } = props
  const cx = useCx()
  const { bidPanelWithoutValues } = useRuleProfile()
  const isEmpty = values.length === 0
  const isMistake = isEmpty && !bidPanelWithoutValues
  const count: CSSProperties & Record<'--pt-bid-count', number> = { '--pt-bid-count': values.length }
  useEffect(() => {
    if (isMistake) console.warn(NO_VALUES_WARNING)
  }, [isMistake])
  return (
    <>
      <div className={cx('pt-bid-panel__chips')} style={count} translate={isEmpty ? undefined : 'no'}>
        {isEmpty && (
          <p data-testid="bid-panel-empty-fallback">
            {isOwnBid && <span>Your team holds the bid until it is outbid.</span>}
            <span>No bid options available — tap Pass to continue.</span>
          </p>
        )}
        {values.map((value) => (
          <button
            key={value}
            type="button"
            className={cx(
              'pt-bid-chip',
              value === hot && 'pt-bid-chip--hot',
              value === selected && 'pt-bid-chip--selected',
            )}
            aria-pressed={value === selected}
            data-testid={`bid-btn-${value}`}
            onClick={() => on.onSelectBidValue(value)}
          >
            {value}
          </button>
        ))}
      </div>
      {!isEmpty && <BidHelp {...props} />}
    </>
  )
}

/** Explains the selected bid and the next step. */
function BidHelp(props: BidPanelPartProps) {
  const { phase1, values, selected, canPass, passCountsForPartner, candidates, pickedTrump } = props
  const cx = useCx()
  const { firstPhaseBids, bidderTargetOf, opponentThresholdOf, trumpPickedWithBid } = useRuleProfile()
  const mustOpen = phase1 && !canPass && values[0] === firstPhaseBids[0]
  const next = trumpPickedWithBid ? 'Tap a value, then choose your trump card' : 'Tap a value, then confirm'
  const selectText = phase1 ? 'Select a trump card from your hand' : 'Pick a NEW trump card from your hand'
  return (
    <div className={cx('pt-bid-panel__help')}>
      {selected === undefined ? (
        <p className={cx('pt-bid-panel__next')}>
          {mustOpen ? `You open, so you must bid: ${values[0]} is the least. ${next}.` : next}
        </p>
      ) : (
        <p className={cx('pt-bid-panel__need')} id={props.meaningId}>
          <b>{selected}</b> means: your team must take <b>{bidderTargetOf(selected)}</b> of{' '}
          {bidderTargetOf(selected) + opponentThresholdOf(selected) - 1} points
        </p>
      )}
      {selected === undefined && passCountsForPartner && (
        <p className={cx('pt-bid-panel__need')}>A pass counts for your partner, too</p>
      )}
      {candidates.length > 0 && (
        <p
          className={cx('pt-bid-panel__next')}
          role="status"
          aria-live="polite"
          data-testid="bid-panel-pick-instruction"
          data-phase1={phase1}
          data-done={pickedTrump ? 'true' : undefined}
        >
          {pickedTrump ? 'Trump selected — confirm to lock' : selectText}
        </p>
      )}
    </div>
  )
}
