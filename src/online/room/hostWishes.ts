import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const off = v.fallback(v.boolean(), false)

const wishesSchema = v.object({
  roomId: v.string(),
  /** The waiting room fills empty seats with bots. */
  fillsSeats: off,
  /** The table asks for microphone access as soon as it opens. */
  opensVoice: off,
})
export type HostWishes = v.InferOutput<typeof wishesSchema>

/** The number of tables whose options are saved. Several tables may be open in different tabs. */
const TABLES_KEPT = 10

const savedWishes = createLocalRecord<readonly HostWishes[]>({
  key: 'velmora304:hostWishes',
  // Earlier versions saved the options of a single table.
  schema: v.union([
    v.array(wishesSchema),
    v.pipe(
      wishesSchema,
      v.transform((wishes) => [wishes]),
    ),
  ]),
  initial: () => [],
})

/** When all players are ready, bots take the empty seats after this time. */
export const FRIENDS_PATIENCE_MS = 30_000

/**
 * Returns the host's options for a table. They are applied by the host's own pages; the game server only forwards some
 * of them to the other players.
 */
export function readHostWishes(roomId: string): HostWishes {
  const wishes = savedWishes.read().find((saved) => saved.roomId === roomId)
  return wishes ?? { roomId, fillsSeats: false, opensVoice: false }
}

export const saveHostWishes = (wishes: HostWishes): boolean =>
  savedWishes.update((saved) =>
    [wishes, ...saved.filter(({ roomId }) => roomId !== wishes.roomId)].slice(0, TABLES_KEPT),
  )
