import type { RealtimeChannel, RealtimeChannelOptions, SupabaseClient } from '@supabase/supabase-js'

export type ChannelClient = Pick<SupabaseClient, 'channel'>
type ChannelConfig = RealtimeChannelOptions['config']

/**
 * The client allows only one open channel per name, so the next user of a name waits until the previous channel is
 * closed.
 */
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
 * Opens a channel, runs `work` and closes the channel with `unsubscribe`. `removeChannel` would also close the
 * connection after the last channel, which breaks a channel that is opened at the same time.
 */
export async function withChannel(
  clientOnItsWay: ChannelClient,
  name: string,
  config: ChannelConfig,
  work: (channel: RealtimeChannel) => Promise<void>,
): Promise<void> {
  // Channel methods are synchronous, so the client must be loaded before they are called.
  const client = await clientOnItsWay
  const endTurn = await takeTurn(client, name)
  let channel: RealtimeChannel | undefined
  try {
    channel = client.channel(name, { config })
    await work(channel)
  } finally {
    // The caller does not wait until the channel is closed. Only the next user of the same channel name does.
    Promise.resolve(channel?.unsubscribe()).then(endTurn, endTurn)
  }
}

/**
 * Subscribes to a channel. `open` adds the listeners and calls `subscribe`. Returns a function that closes the channel.
 * Without a backend nothing happens.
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
