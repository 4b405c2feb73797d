/*
 * Keeps the notification state and preferences of this device in a local record that is checked
 * against a schema. Damaged preferences are repaired field by field, while a bad `state` or
 * `firstWinPromptSeen` invalidates the record as a whole. Changes go through
 * `patchNotificationRecord`, which merges them into the current record.
 */
import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'
import { canShowPrePermission, NOTIFICATION_STATES } from './notificationState'

const offByDefault = v.fallback(v.boolean(), false)
/**
 * Accepts whole hours from 0 to 23. Values such as 24 or 7.5 become the default and do not
 * invalidate the record.
 */
const hourSchema = (defaultHour: number) =>
  v.fallback(v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(23)), defaultHour)

const categories = v.object({
  re_engagement: offByDefault,
  daily_bonus: offByDefault,
  private_table_invite: offByDefault,
  tournament_reminder: offByDefault,
  reconnect_safety: offByDefault,
})
const quietHours = v.object({ startHour: hourSchema(23), endHour: hourSchema(7) })
const preferences = v.object({
  masterEnabled: offByDefault,
  categories: v.fallback(categories, () => v.parse(categories, {})),
  quietHours: v.fallback(quietHours, () => v.parse(quietHours, {})),
  locale: v.fallback(v.string(), 'en'),
  lastSentAtMs: v.fallback(v.record(v.string(), v.unknown()), () => ({})),
})
const schema = v.object({
  state: v.picklist(NOTIFICATION_STATES),
  preferences,
  firstWinPromptSeen: v.boolean(),
})

export type NotificationPreferences = v.InferOutput<typeof preferences>
export type NotificationRecord = v.InferOutput<typeof schema>

/** All notifications off; quiet hours from 23:00 to 7:00. */
export const DEFAULT_NOTIFICATION_PREFS: NotificationPreferences = v.parse(preferences, {})

export const notificationRecord = createLocalRecord<NotificationRecord>({
  key: 'velmora304.notif.prefs.v1',
  owner: 'device',
  schema,
  // The defaults are cloned so that a change to a record's nested objects cannot reach the
  // exported constant.
  initial: () => ({
    state: 'uninitialized',
    preferences: structuredClone(DEFAULT_NOTIFICATION_PREFS),
    firstWinPromptSeen: false,
  }),
})

/**
 * The merge is shallow: a `preferences` in the change replaces the old one completely. Callers
 * must spread the current preferences first, as `setNotificationsEnabled` does, or lose the
 * categories and quiet hours.
 */
export function patchNotificationRecord(change: Partial<NotificationRecord>): NotificationRecord {
  notificationRecord.update((prefs) => ({ ...prefs, ...change }))
  return notificationRecord.read()
}

export function setNotificationsEnabled(masterEnabled: boolean) {
  const { preferences } = notificationRecord.read()
  patchNotificationRecord({ preferences: { ...preferences, masterEnabled } })
}

/** Returns whether to offer notifications: after the player's first won match, unless the player was asked before. */
export const shouldOfferFirstWinPrompt = ({ record, wonMatches }: { record: NotificationRecord; wonMatches: number }) =>
  !record.firstWinPromptSeen && wonMatches === 1 && canShowPrePermission({ state: record.state, userGesture: true })
