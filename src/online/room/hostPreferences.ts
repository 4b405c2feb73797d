import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const offByDefault = v.fallback(v.boolean(), false)

const preferencesSchema = v.object({
  roomId: v.string(),
  /** The waiting room fills empty seats with bots. */
  fillsSeats: offByDefault,
  /** The table asks for microphone access as soon as it opens. */
  opensVoice: offByDefault,
})
export type HostPreferences = v.InferOutput<typeof preferencesSchema>

/** The number of tables whose options are saved. Several tables may be open in different tabs. */
const MAX_SAVED_TABLES = 10

const savedHostPreferences = createLocalRecord<readonly HostPreferences[]>({
  key: 'velmora304:hostWishes',
  // Earlier versions saved the options of a single table.
  schema: v.union([
    v.array(preferencesSchema),
    v.pipe(
      preferencesSchema,
      v.transform((preferences) => [preferences]),
    ),
  ]),
  initial: () => [],
})

/** When all players are ready, bots take the empty seats after this time. */
export const FILL_WITH_BOTS_AFTER_MS = 30_000

/**
 * Returns the options that the host has chosen for a table. The host's own pages apply these options; the game server
 * only forwards some of them to the other players.
 */
export function readHostPreferences(roomId: string): HostPreferences {
  const preferences = savedHostPreferences.read().find((saved) => saved.roomId === roomId)
  return preferences ?? { roomId, fillsSeats: false, opensVoice: false }
}

export const saveHostPreferences = (preferences: HostPreferences): boolean =>
  savedHostPreferences.update((saved) =>
    [preferences, ...saved.filter(({ roomId }) => roomId !== preferences.roomId)].slice(0, MAX_SAVED_TABLES),
  )
