/**
 * Decides which marketing events and properties may be sent. `sanitizeMarketingProps` works per
 * property and silently leaves out what does not fit, whereas `assertMarketingEventAllowed` judges
 * the whole event and throws. `marketingEmit` runs them in that order, so the second check sees
 * only what the first one kept. Both use the same money terms.
 */
const MARKETING_EVENTS = [
  'app_open',
  'signin_complete',
  'match_complete',
  'ad_grant',
  'friend_invite',
  'private_table_create',
  'private_table_join',
] as const

export type MarketingEvent = (typeof MARKETING_EVENTS)[number]
export type MarketingProps = Record<string, unknown>

/**
 * Compared exactly, including case. A new property is silently dropped until its name is added
 * here.
 */
const ALLOWED_KEYS: readonly string[] = [
  'platform',
  'app_version',
  'user_state',
  'start_type',
  'provider',
  'is_first_signin',
  'mode',
  'hand_count',
  'duration_sec',
  'outcome',
  'product_id',
  'surface',
  'currency',
  'price_micros',
  'ad_kind',
  'coins_granted',
  'channel',
  'voice_enabled',
  'entry',
]

/** Property names that hint at personal data, secrets or a player's cards. Events must not contain them. */
const FORBIDDEN_FIELDS = [
  'email',
  'phone',
  'displayname',
  'display_name',
  'username',
  'user_name',
  'ip',
  'ipaddress',
  'ip_address',
  'device_id',
  'deviceid',
  'imei',
  'advertiser_id',
  'idfa',
  'ad_id',
  'push_token',
  'fcm_token',
  'password',
  'secret',
  'session_token',
  'access_token',
  'refresh_token',
  'auth_token',
  'api_key',
  'purchase_token',
  'receipt',
  'order_id',
  'hand',
  'cards',
  'closedcard',
  'closed_card',
  'trumpsuit',
  'trump_suit',
]

/**
 * Written in lower case, because they are searched for as substrings of lower-cased text: `stake`
 * also matches "High Stakes".
 */
const MONEY_TERMS = [
  'deposit',
  'withdraw',
  'cash-out',
  'cashout',
  'gambling',
  'betting',
  'real-money',
  'real_money',
  'crypto',
  'wager',
  'stake',
  'casino',
]

const MAX_TEXT_LENGTH = 100

/**
 * Returns undefined for a value that must be left out. Text is searched before it is cut, so a
 * money term after character 100 still removes the value.
 */
function sanitizeValue(value: unknown): string | number | boolean | undefined {
  if (typeof value === 'boolean') return value
  if (typeof value === 'number') return Number.isFinite(value) ? value : undefined
  if (typeof value !== 'string') return undefined
  const lower = value.toLowerCase()
  return MONEY_TERMS.some((word) => lower.includes(word)) ? undefined : value.slice(0, MAX_TEXT_LENGTH)
}

/** Returns only the allowed properties whose values are short and harmless. */
export function sanitizeMarketingProps(props?: MarketingProps): Record<string, string | number | boolean> {
  const allowedProps: Record<string, string | number | boolean> = {}
  for (const [key, value] of Object.entries(props ?? {})) {
    const clean = ALLOWED_KEYS.includes(key) ? sanitizeValue(value) : undefined
    // Compares with undefined, so that `false`, 0 and an empty text are kept.
    if (clean !== undefined) allowedProps[key] = clean
  }
  return allowedProps
}

/** Throws if the event is unknown or if a property may contain private data. */
export function assertMarketingEventAllowed(name: string, props?: MarketingProps) {
  if (!MARKETING_EVENTS.some((event) => event === name))
    throw new Error(`Marketing event "${name}" is not in the canonical catalog`)
  if (!props) return
  const text = JSON.stringify(props).toLowerCase()
  const keys = Object.keys(props).map((key) => key.toLowerCase())
  // Names must match whole, so `hand_count` passes although `hand` is forbidden. In the JSON text
  // a quote separates a name from its colon, so the second test finds fragments inside values,
  // such as "my email: a".
  const field = FORBIDDEN_FIELDS.find((fragment) => keys.includes(fragment) || text.includes(`${fragment}:`))
  if (field) throw new Error(`Marketing event "${name}" contains forbidden field fragment: ${field}`)
  const moneyTerm = MONEY_TERMS.find((fragment) => text.includes(fragment))
  if (moneyTerm) throw new Error(`Marketing event "${name}" contains forbidden value fragment: ${moneyTerm}`)
}
