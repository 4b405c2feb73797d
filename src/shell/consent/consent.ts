import * as v from 'valibot'
import { createStore } from '../hooks/store'
import { createLocalRecord } from '../storage/localRecord'

const schema = v.object({
  version: v.literal(1),
  acceptedAt: v.fallback(v.string(), ''),
  analytics: v.fallback(v.boolean(), false),
  marketing: v.fallback(v.boolean(), false),
  necessary: v.fallback(v.literal(true), true),
})

/** The player's cookie choices. */
export type ConsentRecord = v.InferOutput<typeof schema>
export type ConsentCategory = 'analytics' | 'marketing'

const record = createLocalRecord<ConsentRecord | null>({
  key: 'velmora304:consent:v1',
  owner: 'device',
  schema: v.nullable(schema),
  initial: () => null,
  event: 'velmora304:consent',
})

export const consentStore = {
  /** Returns null until the player has accepted or rejected cookies. */
  read: record.read,
  subscribe: record.subscribe,
  save: ({ analytics, marketing }: Record<ConsentCategory, boolean>) =>
    record.write({ version: 1, acceptedAt: new Date().toISOString(), analytics, marketing, necessary: true }),
}

/** Whether the cookie settings are open. */
export const cookieSettingsOpen = createStore(false)

export const hasConsent = (category: ConsentCategory) => record.read()?.[category] === true

/**
 * Calls `start` when the player accepts this category of cookies, or at once if it is already accepted. Returns a
 * function that cancels the call.
 */
export function whenConsented(category: ConsentCategory, start: () => void): () => void {
  if (hasConsent(category)) {
    start()
    return () => {}
  }
  const stop = record.subscribe(() => {
    if (!hasConsent(category)) return
    stop()
    start()
  })
  return stop
}
