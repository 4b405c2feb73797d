/*
 * Renders the dialog in which a player confirms an entry fee, and picks its text and buttons from
 * the props alone, without any state of its own. A notice takes precedence: it replaces the fee,
 * the message and the confirming action, and leaves only a button to close. Otherwise the cost
 * row, the message and the action each depend on the same two questions, whether the guest must
 * sign in and whether the coins suffice. The parts have to agree on the answers, so mustSignIn is
 * shared between them. The caller sends the request and reports its progress through submitting
 * and errorMessage.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Dialog } from '../../shell/controls/Dialog'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { formatCount } from '../../shell/texts/numberTexts'
import { CoinGlyph } from '../prizes/CoinGlyph'
import { SIGN_IN_TEXT } from './entryReasons'
import './EntryConfirmModal.css'

/**
 * The caller owns all state: a button only calls its callback, and the dialog stays visible until
 * open becomes false.
 */
type EntryConfirmModalProps = {
  open: boolean
  eventTitle: string
  phaseName: string
  coins: number
  costCoins: number
  submitting?: boolean
  errorMessage?: string | null
  /** Shown instead of the entry fee if the player cannot enter, for example because entries are closed. */
  notice?: string | null
  /** Additional information below the notice or the entry fee. */
  advice?: string | null
  onConfirm: () => void
  onCancel: () => void
  onTopUp: () => void
  /** Opens the sign-in page. Only set for guests, who must sign in before they can enter. */
  onSignIn?: () => void
}

/** Asks the player to confirm the entry fee. Only the dialog's buttons and the browser's back button close it. */
export function EntryConfirmModal(props: EntryConfirmModalProps) {
  // The default for submitting applies only to this local variable. Spreading props passes on the
  // original value, which may be undefined, so ConfirmActions receives submitting again after the
  // spread.
  const { open, eventTitle, phaseName, coins, costCoins, submitting = false, notice, advice, onCancel } = props
  if (!open) return null
  // A balance equal to the fee is enough: 2,500 coins for a fee of 2,500 leave 0.
  const isShort = coins < costCoins
  return (
    <Dialog
      labelledBy="ecm-title"
      testId="entry-confirm-scrim"
      className="ecm-scrim"
      busy={submitting}
      onBack={onCancel}
    >
      <div
        className="v-sheet ecm-panel"
        data-testid="entry-confirm-panel"
        data-insufficient={isShort}
        data-submitting={submitting}
      >
        <Eyebrow>{eventTitle}</Eyebrow>
        <h2 id="ecm-title" data-testid="entry-confirm-title">
          {notice ? phaseName : `Enter ${phaseName}?`}
        </h2>
        {notice ? (
          <>
            <p className="ecm-message" data-testid="entry-confirm-notice">
              {notice}
            </p>
            {advice && <p className="ecm-message">{advice}</p>}
          </>
        ) : (
          <>
            {/* The coins of a guest are hidden, because the fee will be paid by the account to which the guest signs
                in. */}
            {!mustSignIn(props) && <CostRow coins={coins} costCoins={costCoins} />}
            <DialogMessage {...props} />
            {advice && !isShort && !props.errorMessage && <p className="ecm-message v-note">{advice}</p>}
          </>
        )}
        <div className="ecm-buttons">
          <DialogButton variant={notice ? 'gold' : 'ghost'} submitting={submitting} testId="cancel" onClick={onCancel}>
            {notice ? 'Close' : 'Cancel'}
          </DialogButton>
          {!notice && <ConfirmActions {...props} submitting={submitting} />}
        </div>
      </div>
    </Dialog>
  )
}

/**
 * Shows the balance before and after the fee. The result may be negative, because the row is also
 * shown to players who have too few coins.
 */
function CostRow({ coins, costCoins }: { coins: number; costCoins: number }) {
  // For 1,000 coins and a fee of 2,500 this is -1,500. The minus sign is then written separately
  // and formatCount gets the positive 1,500.
  const balanceAfter = coins - costCoins
  return (
    <div className="v-row ecm-cost" data-testid="entry-confirm-cost-row">
      <span className="ecm-balance" data-testid="entry-confirm-current">
        <small className="v-note">Current</small>
        <b>
          <CoinGlyph />
          {formatCount(coins)}
        </b>
      </span>
      <span className="ecm-arrow" aria-hidden="true">
        →
      </span>
      <span
        className="ecm-balance"
        data-testid="entry-confirm-after"
        data-state={balanceAfter < 0 ? 'negative' : 'positive'}
      >
        <small className="v-note">After</small>
        <b>
          <CoinGlyph />
          {balanceAfter < 0 ? `−${formatCount(-balanceAfter)}` : formatCount(balanceAfter)}
        </b>
      </span>
    </div>
  )
}

/** Guests must sign in if they have too few coins or have already tried to enter. */
const mustSignIn = ({ onSignIn, coins, costCoins, errorMessage }: EntryConfirmModalProps) =>
  onSignIn !== undefined && (coins < costCoins || Boolean(errorMessage))

/**
 * Shows exactly one message, in order of precedence: the sign-in text or the caller's error, then
 * the number of missing coins, then the fee to confirm.
 */
function DialogMessage(props: EntryConfirmModalProps) {
  const { phaseName, coins, costCoins } = props
  // For a guest whose attempt failed, the sign-in text replaces the caller's error, in line with
  // the sign-in button that ConfirmActions shows.
  const errorMessage = mustSignIn(props) ? SIGN_IN_TEXT : props.errorMessage
  if (errorMessage) {
    return (
      <p className="ecm-message" role="alert" data-testid="entry-confirm-error" data-state="warn">
        {errorMessage}
      </p>
    )
  }
  // The phase name stands in the middle of a sentence here, so "Open Round" becomes "open round".
  const phase = phaseName.toLowerCase()
  if (coins < costCoins) {
    return (
      <p className="ecm-message" data-testid="entry-confirm-message" data-state="warn">
        You need <strong>{formatCount(costCoins - coins)}</strong> more Velmora Coins to enter {phase}. The Daily Bonus,
        the daily wheel and matches bring coins.
      </p>
    )
  }
  return (
    <p className="ecm-message" data-testid="entry-confirm-message">
      Entry costs <strong>{formatCount(costCoins)}</strong> Velmora Coins. Confirm to lock your seat in {phase}.
    </p>
  )
}

/**
 * Picks the one action next to the cancel button. The order matters: a guest with too few coins
 * meets the first two conditions and must get the sign-in button, not the way to the store.
 */
function ConfirmActions(props: EntryConfirmModalProps & { submitting: boolean }) {
  const { coins, costCoins, submitting, onConfirm, onTopUp, onSignIn } = props
  if (mustSignIn(props)) {
    return (
      <DialogButton variant="gold" submitting={submitting} testId="sign-in" onClick={onSignIn}>
        Sign in
      </DialogButton>
    )
  }
  // This does not look at errorMessage, so a player who is short of coins is sent to the store
  // even after a failed request.
  if (coins < costCoins) {
    return (
      <DialogButton variant="gold" submitting={submitting} testId="top-up" onClick={onTopUp}>
        Go to Coin Store →
      </DialogButton>
    )
  }
  // A failed request leaves this button in place for a player with enough coins, who can then try
  // again.
  return (
    <DialogButton variant="gold" submitting={submitting} testId="submit" onClick={onConfirm}>
      {submitting ? 'Entering…' : `Confirm · ${formatCount(costCoins)} 🪙`}
    </DialogButton>
  )
}

type DialogButtonProps = {
  variant: 'ghost' | 'gold'
  submitting: boolean
  testId: string
  /**
   * Optional because onSignIn, which is passed on here, is optional in the dialog's props.
   */
  onClick?: () => void
  children: ReactNode
}

/**
 * Builds the dialog's buttons, all of which are disabled while a request runs, so neither a second
 * confirmation nor a cancellation can be clicked. The testId is only the last part of the id:
 * "submit" becomes "entry-confirm-submit".
 */
const DialogButton = ({ variant, submitting, testId, onClick, children }: DialogButtonProps) => (
  <Button
    tone={variant === 'gold' ? 'gold' : 'quiet'}
    data-variant={variant}
    data-disabled={submitting}
    data-testid={`entry-confirm-${testId}`}
    disabled={submitting}
    onClick={onClick}
  >
    {children}
  </Button>
)
