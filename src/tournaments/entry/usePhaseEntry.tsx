import { type ReactNode, useState } from 'react'
import { useNavigate } from 'react-router'
import { signedInUserId } from '../../accounts/session/playerIdentity'
import type { PlayerWallet } from '../../economy/wallet/usePlayerWallet'
import { areBalancesKnown, walletDurabilityText } from '../../economy/wallet/walletSnapshot'
import { useToast } from '../../shell/controls/Toast'
import { currentProduct } from '../../shell/product/product'
import type { CalendarEvent, CalendarEventPhase } from '../calendar/eventCalendar'
import { phaseStatusAt } from '../calendar/phaseStatus'
import { seedingRuleText } from '../detail/detailTexts'
import { EntryConfirmModal } from './EntryConfirmModal'
import { enterTournamentPhase } from './enterTournamentPhase'
import { CHECKING_ENTRY_TEXT, entryReasonMessage, SIGN_IN_TEXT } from './entryReasons'
import type { useOwnCups } from './useOwnCups'

const NEXT_STEPS_TEXT = 'Your wins until the Open Round ends decide your place. The organisers arrange the cup matches.'

type PendingEntry = { event: CalendarEvent; phase: CalendarEventPhase; isTooEarly: boolean }

type PhaseEntry = {
  requestEntry: (phase: CalendarEventPhase) => void
  /** The confirmation dialog and the toast with the result. */
  dialogs: ReactNode
}

/** Handles the entry into a phase of the given event: confirmation dialog, request and result. */
export function usePhaseEntry(
  event: CalendarEvent | undefined,
  nowIso: string,
  wallet: PlayerWallet,
  ownCups: ReturnType<typeof useOwnCups>,
): PhaseEntry {
  const { identity } = wallet
  const userId = signedInUserId(identity)
  const isBalanceLoading = identity.kind !== 'guest' && !areBalancesKnown(wallet)
  const navigate = useNavigate()
  const [pending, setPending] = useState<PendingEntry | null>(null)
  const [isSubmitting, setSubmitting] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const [toast, showToast] = useToast('tournaments-entry-toast', 4000)

  const close = () => {
    setPending(null)
    setError(null)
  }
  const closeAndNavigate = (path: string) => {
    close()
    navigate(path)
  }

  async function confirm() {
    if (!pending || !event || isSubmitting) return
    if (!userId) return setError(SIGN_IN_TEXT)
    setSubmitting(true)
    setError(null)
    const { key: phaseKey, entryCoins } = pending.phase
    const result = await enterTournamentPhase({ eventSlug: event.slug, phaseKey, entryCoins })
    setSubmitting(false)
    // The balance and the entries are loaded again even after an error. The server may have completed the entry
    // although its response was lost.
    wallet.retry()
    ownCups.reload()
    if (result.status !== 'success' && result.status !== 'already_entered')
      return setError(result.errorMessage ?? entryReasonMessage(result.reasonCode))
    close()
    showToast(entryReasonMessage(result.reasonCode))
  }

  const entryKind = event && ownCups.entryStateIn(event.slug).kind
  const isEntered = entryKind === 'entered'

  function noticeFor({ phase, isTooEarly }: PendingEntry): string | null {
    if (isEntered) return entryReasonMessage('ALREADY_ENTERED')
    if (isTooEarly) return entryReasonMessage('INVALID_PHASE')
    // The balance may be low because the player has just paid the entry fee in another tab. The dialog therefore waits
    // until the entries are loaded.
    const isShort = wallet.wallet.coins < phase.entryCoins
    if (entryKind === 'unknown' || (entryKind === 'absent' && isShort && ownCups.isReading)) return CHECKING_ENTRY_TEXT
    // While the balance is loading, the dialog must not send the player to the store for more coins.
    return isBalanceLoading ? walletDurabilityText(wallet.durability) : null
  }

  return {
    requestEntry(phase) {
      if (!event) return
      if (isBalanceLoading) wallet.retry()
      ownCups.reload()
      const isTooEarly = phaseStatusAt(event, nowIso).kind === 'upcoming'
      setPending({ event, phase, isTooEarly })
    },
    dialogs: (
      <>
        {pending && (
          <EntryConfirmModal
            open
            eventTitle={pending.event.title}
            phaseName={pending.phase.name}
            coins={wallet.wallet.coins}
            costCoins={pending.phase.entryCoins}
            submitting={isSubmitting}
            errorMessage={error}
            notice={noticeFor(pending)}
            advice={isEntered ? seedingRuleText(pending.event) : pending.isTooEarly ? null : NEXT_STEPS_TEXT}
            onConfirm={() => void confirm()}
            onCancel={() => !isSubmitting && close()}
            onTopUp={() => closeAndNavigate(currentProduct().routes.store)}
            onSignIn={identity.kind === 'guest' ? () => closeAndNavigate(currentProduct().routes.signIn) : undefined}
          />
        )}
        {toast}
      </>
    ),
  }
}
