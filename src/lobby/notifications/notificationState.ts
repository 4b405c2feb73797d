export const NOTIFICATION_STATES = [
  /** Never explained. */
  'uninitialized',
  'explained_shown',
  'user_deferred',
  /** The player agreed, and the phone is being asked. */
  'user_opted_in',
  'system_granted',
  'system_denied',
  /** Refused by the phone although the player agreed again. */
  'system_blocked',
] as const

export type NotificationPermissionState = (typeof NOTIFICATION_STATES)[number]
export type NotificationEvent = 'showPrePermission' | 'userDeferred' | 'userOptedIn' | 'systemGranted' | 'systemDenied'

const NEXT: Partial<
  Record<NotificationPermissionState, Partial<Record<NotificationEvent, NotificationPermissionState>>>
> = {
  uninitialized: { showPrePermission: 'explained_shown' },
  explained_shown: { userDeferred: 'user_deferred', userOptedIn: 'user_opted_in' },
  user_deferred: { showPrePermission: 'explained_shown' },
  user_opted_in: { systemGranted: 'system_granted', systemDenied: 'system_denied' },
  system_denied: { userOptedIn: 'system_blocked' },
}

/** How far the player has come on the way to notifications; what does not belong to a state leaves it as it is. */
export const transitionNotificationState = (
  state: NotificationPermissionState,
  event: NotificationEvent,
): NotificationPermissionState => NEXT[state]?.[event] ?? state

export const canShowPrePermission = ({
  state,
  userGesture,
}: {
  state: NotificationPermissionState
  userGesture: boolean
}) => userGesture && (state === 'uninitialized' || state === 'user_deferred')

export const isOptedIn = (state: NotificationPermissionState) => state === 'user_opted_in'
