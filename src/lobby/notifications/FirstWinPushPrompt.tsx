import { useEffect, useRef, useState } from 'react'
import { authStore } from '../../accounts/session/useAuth'
import { NotificationPrePermissionSheet } from './NotificationPrePermissionSheet'
import { notificationRecord, patchNotificationRecord, shouldOfferFirstWinPrompt } from './notificationPrefsStore'
import { transitionNotificationState } from './notificationState'
import { canReceivePush } from './obtainPushRegistration'
import { defer, optIn } from './pushOptIn'

const COPY = {
  title: 'First win! Keep the streak alive',
  description:
    'Get a gentle nudge when daily coins reload, a friend opens a private table, or your turn is up. Nothing else.',
}

type FirstWinPushPromptProps = {
  /** In the player's life. */
  wonMatches: number
  onDecision?: (decision: 'enabled' | 'deferred' | 'skipped') => void
}

/** Offers notifications once, in the joy over the first match won, to players whose device can show them. */
export function FirstWinPushPrompt({ wonMatches, onDecision }: FirstWinPushPromptProps) {
  const [isOffered] = useState(
    () =>
      canReceivePush() &&
      authStore.getSnapshot().user !== null &&
      shouldOfferFirstWinPrompt({ record: notificationRecord.read(), wonMatches }),
  )
  const [isOpen, setOpen] = useState(isOffered)
  const tell = useRef(onDecision)
  tell.current = onDecision
  useEffect(() => {
    if (!isOffered) tell.current?.('skipped')
  }, [isOffered])

  /** The explanation has been read, whatever the answer. */
  function close() {
    setOpen(false)
    const state = transitionNotificationState(notificationRecord.read().state, 'showPrePermission')
    patchNotificationRecord({ state, firstWinPromptSeen: true })
  }

  return (
    <NotificationPrePermissionSheet
      open={isOpen}
      copy={COPY}
      testId="first-win-push-prompt"
      onEnable={() => {
        close()
        void optIn()
        onDecision?.('enabled')
      }}
      onDefer={() => {
        close()
        defer()
        onDecision?.('deferred')
      }}
    />
  )
}
