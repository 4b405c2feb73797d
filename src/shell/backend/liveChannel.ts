import type { RealtimeChannel, RealtimeChannelOptions, SupabaseClient } from '@supabase/supabase-js'

export type ChannelClient = Pick<SupabaseClient, 'channel'>
type ChannelConfig = RealtimeChannelOptions['config']

/** A client knows one channel a name, so everybody waits until the one before has left it. */
const turns = new WeakMap<ChannelClient, Map<string, Promise<void>>>()

async function takeTurn(client: ChannelClient, name: string): Promise<() => void> {
  const lastTurn = turns.get(client) ?? new Map<string, Promise<void>>()
  turns.set(client, lastTurn)
  const before = lastTurn.get(name)
  let end = () => {}
  const turn = new Promise<void>((resolve) => {
    end = resolve
  })
  lastTurn.set(name, turn)
  await before
  return () => {
    if (lastTurn.get(name) === turn) lastTurn.delete(name)
    end()
  }
}

/**
 * Works on a channel, which closes when the work is done. The connection stays: a client that hangs up after its last
 * channel, as `removeChannel` does, takes with it whatever was opened a moment before.
 */
export async function withChannel(
  clientOnItsWay: ChannelClient,
  name: string,
  config: ChannelConfig,
  work: (channel: RealtimeChannel) => Promise<void>,
): Promise<void> {
  // Its channels answer at once, so it has to be here.
  const client = await clientOnItsWay
  const endTurn = await takeTurn(client, name)
  let channel: RealtimeChannel | undefined
  try {
    channel = client.channel(name, { config })
    await work(channel)
  } finally {
    // Nobody waits for the farewell but the next one on this channel.
    Promise.resolve(channel?.unsubscribe()).then(endTurn, endTurn)
  }
}

/**
 * Opens a channel and stays on it until the answer is called. `open` adds its listeners and subscribes. Without a
 * backend there is nobody to hear from.
 */
export function followChannel(
  getClient: () => ChannelClient,
  name: string,
  config: ChannelConfig,
  open: (channel: RealtimeChannel) => void,
): () => void {
  let isStopped = false
  let stop = () => {}
  const stopped = new Promise<void>((resolve) => {
    stop = () => {
      isStopped = true
      resolve()
    }
  })
  const follow = async () =>
    withChannel(getClient(), name, config, async (channel) => {
      if (isStopped) return
      open(channel)
      await stopped
    })
  follow().catch(() => {})
  return stop
}
