import { useEffect, useRef, useState } from 'react'
import { useIdentity } from '../../accounts/session/playerIdentity'
import { NotificationPrePermissionSheet } from './NotificationPrePermissionSheet'
import { notificationRecord, patchNotificationRecord, shouldOfferFirstWinPrompt } from './notificationPrefsStore'
import { transitionNotificationState } from './notificationState'
import { canReceivePush } from './obtainPushRegistration'
import { deferNotifications, enableNotifications } from './pushOptIn'

const COPY = {
  title: 'First win! Keep the streak alive',
  description:
    'Get a gentle nudge when daily coins reload, a friend opens a private table, or your turn is up. Nothing else.',
}

type FirstWinPushPromptProps = {
  /** Number of matches that the player has won in total. */
  wonMatches: number
  onDecision?: (decision: 'enabled' | 'deferred' | 'skipped') => void
}

/** Offers push notifications once, after the player's first won match, on devices that support them. */
export function FirstWinPushPrompt({ wonMatches, onDecision }: FirstWinPushPromptProps) {
  const { kind } = useIdentity()
  /** `null` until it is known whether the player is signed in. */
  const [isOpen, setOpen] = useState<boolean | null>(null)
  const onDecisionRef = useRef(onDecision)
  onDecisionRef.current = onDecision
  useEffect(() => {
    if (isOpen !== null || kind === 'unknown') return
    const isOffered =
      kind === 'member' &&
      canReceivePush() &&
      shouldOfferFirstWinPrompt({ record: notificationRecord.read(), wonMatches })
    setOpen(isOffered)
    if (!isOffered) onDecisionRef.current?.('skipped')
  }, [isOpen, kind, wonMatches])

  /** Called when the player closes the explanation, whatever the choice. */
  function close() {
    setOpen(false)
    const state = transitionNotificationState(notificationRecord.read().state, 'showPrePermission')
    patchNotificationRecord({ state, firstWinPromptSeen: true })
  }

  return (
    <NotificationPrePermissionSheet
      open={isOpen === true}
      copy={COPY}
      testId="first-win-push-prompt"
      onEnable={() => {
        close()
        void enableNotifications()
        onDecision?.('enabled')
      }}
      onDefer={() => {
        close()
        deferNotifications()
        onDecision?.('deferred')
      }}
    />
  )
}
