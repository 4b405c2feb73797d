import * as v from 'valibot'
import { createLocalRecord } from '../storage/localRecord'

const schema = v.object({
  version: v.literal(1),
  acceptedAt: v.fallback(v.string(), ''),
  analytics: v.fallback(v.boolean(), false),
  marketing: v.fallback(v.boolean(), false),
  necessary: v.fallback(v.literal(true), true),
})

/** The player's answer to the cookie question. */
export type ConsentRecord = v.InferOutput<typeof schema>
export type ConsentCategory = 'analytics' | 'marketing'

const record = createLocalRecord<ConsentRecord | null>({
  key: 'velmora304:consent:v1',
  of: 'device',
  schema: v.nullable(schema),
  initial: () => null,
  event: 'velmora304:consent',
})

export const consentStore = {
  /** Null until the player has answered. */
  read: record.read,
  save: (answer: ConsentRecord) => record.write(answer),
}

export const hasConsent = (category: ConsentCategory) => record.read()?.[category] === true

/** Runs `start` once the player has accepted the category: now, after the banner's answer, or never. */
export function onceConsented(category: ConsentCategory, start: () => void): () => void {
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
