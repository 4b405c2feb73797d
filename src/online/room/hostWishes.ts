import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

const off = v.fallback(v.boolean(), false)

const wishesSchema = v.object({
  roomId: v.string(),
  /** The waiting room lets computer players take the seats that stay empty. */
  fillsSeats: off,
  /** The table asks for the host's microphone as soon as it opens. */
  opensVoice: off,
})
export type HostWishes = v.InferOutput<typeof wishesSchema>

const lastWishes = createLocalRecord<HostWishes | null>({
  key: 'velmora304:hostWishes',
  schema: wishesSchema,
  initial: () => null,
})

/** How long friends are awaited, once everybody there is ready, before computer players take the empty seats. */
export const FRIENDS_PATIENCE_MS = 30_000

/** What the host chose for a table. The host's own pages carry it out; the game server at most tells it to the others. */
export function readHostWishes(roomId: string): HostWishes {
  const wishes = lastWishes.read()
  return wishes?.roomId === roomId ? wishes : { roomId, fillsSeats: false, opensVoice: false }
}

export const saveHostWishes = (wishes: HostWishes): boolean => lastWishes.write(wishes)
