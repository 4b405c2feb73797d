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

const lastWishes = createLocalRecord<HostWishes | null>({
  key: 'velmora304:hostWishes',
  schema: wishesSchema,
  initial: () => null,
})

/** The time between the last player being ready and bots taking the empty seats. */
export const FRIENDS_PATIENCE_MS = 30_000

/**
 * Returns the host's options for a table. They are applied by the host's own pages; the game server only forwards some
 * of them to the other players.
 */
export function readHostWishes(roomId: string): HostWishes {
  const wishes = lastWishes.read()
  return wishes?.roomId === roomId ? wishes : { roomId, fillsSeats: false, opensVoice: false }
}

export const saveHostWishes = (wishes: HostWishes): boolean => lastWishes.write(wishes)
