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

/** What the host chose for a table. The game server knows nothing of it: the host's own pages carry it out. */
export function readHostWishes(roomId: string): HostWishes {
  const wishes = lastWishes.read()
  return wishes?.roomId === roomId ? wishes : { roomId, fillsSeats: false, opensVoice: false }
}

export const saveHostWishes = (wishes: HostWishes): boolean => lastWishes.write(wishes)
