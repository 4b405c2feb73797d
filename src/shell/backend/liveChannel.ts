import type { RealtimeChannel, RealtimeChannelOptions, SupabaseClient } from '@supabase/supabase-js'

export type ChannelClient = Pick<SupabaseClient, 'channel'>
type ChannelConfig = RealtimeChannelOptions['config']

/**
 * The client allows only one open channel per name. A second channel with the same name is therefore opened only after
 * the first one has closed.
 */
const channelQueues = new WeakMap<ChannelClient, Map<string, Promise<void>>>()

async function waitForChannel(client: ChannelClient, name: string): Promise<() => void> {
  const queue = channelQueues.get(client) ?? new Map<string, Promise<void>>()
  channelQueues.set(client, queue)
  const previousUser = queue.get(name)
  let release = () => {}
  const turn = new Promise<void>((resolve) => {
    release = resolve
  })
  queue.set(name, turn)
  await previousUser
  return () => {
    if (queue.get(name) === turn) queue.delete(name)
    release()
  }
}

/**
 * Opens a channel, calls `runInChannel` and closes the channel with `unsubscribe`. `removeChannel` would also close the
 * connection after the last channel, which breaks a channel that is opened at the same time.
 */
export async function withChannel(
  loadingClient: ChannelClient,
  name: string,
  config: ChannelConfig,
  runInChannel: (channel: RealtimeChannel) => Promise<void>,
): Promise<void> {
  // Channel methods are synchronous, so the client must be loaded before they are called.
  const client = await loadingClient
  const releaseChannel = await waitForChannel(client, name)
  let channel: RealtimeChannel | undefined
  try {
    channel = client.channel(name, { config })
    await runInChannel(channel)
  } finally {
    // The caller does not wait until the channel is closed. Only the next channel with the same name does.
    Promise.resolve(channel?.unsubscribe()).then(releaseChannel, releaseChannel)
  }
}

/**
 * Subscribes to a channel. `open` adds the listeners and calls `subscribe`. Returns a function that closes the channel.
 * Without a backend nothing happens.
 */
export function subscribeToChannel(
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
  const openChannel = async () =>
    withChannel(getClient(), name, config, async (channel) => {
      if (isStopped) return
      open(channel)
      await stopped
    })
  openChannel().catch(() => {})
  return stop
}
