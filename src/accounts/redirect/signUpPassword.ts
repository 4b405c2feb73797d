/**
 * The password of a new account is stored again when its e-mail address is confirmed, because somebody else may have
 * signed up with this address before. So that players need not enter it twice, the tab with the sign-up form keeps it in
 * memory, and tells it to the tab that the link in the e-mail has opened. It is never written to the device's storage,
 * and forgotten as soon as the player has confirmed the address or signed in with it in this browser.
 */
type Message = { kind: 'request' | 'forget'; email: string } | { kind: 'reply'; email: string; password: string }

/** The address may be confirmed on another device, of which this browser learns nothing. */
const MAX_AGE_MS = 60 * 60_000

/** Connects this tab to the others. Browsers may block this together with their storage. */
function openChannel(onMessage?: (message: Message) => void): BroadcastChannel | undefined {
  try {
    const channel = new BroadcastChannel('velmora304.signUp')
    channel.onmessage = ({ data }: MessageEvent<Message>) => onMessage?.(data)
    return channel
  } catch {
    return undefined
  }
}

const normalize = (email: string) => email.trim().toLowerCase()

let channel: BroadcastChannel | undefined
let known: { email: string; password: string } | undefined
let expiryTimer: ReturnType<typeof setTimeout> | undefined

/** Keeps the password after a sign-up. Other tabs forget the one of an earlier sign-up with the same address. */
export function keepSignUpPassword(email: string, password: string): void {
  known = { email: normalize(email), password }
  clearTimeout(expiryTimer)
  expiryTimer = setTimeout(() => {
    known = undefined
  }, MAX_AGE_MS)
  channel ??= openChannel((message) => {
    if (message.email !== known?.email) return
    if (message.kind === 'request') channel?.postMessage({ kind: 'reply', ...known })
    if (message.kind === 'forget') known = undefined
  })
  channel?.postMessage({ kind: 'forget', email: known.email })
}

/** Returns the password if another tab knows it and replies in time. */
export async function requestSignUpPassword(email: string, timeoutMs: number): Promise<string | undefined> {
  let receive: (password?: string) => void = () => {}
  const reply = new Promise<string | undefined>((resolve) => {
    receive = resolve
  })
  const requestChannel = openChannel((message) => {
    if (message.kind === 'reply' && message.email === normalize(email)) receive(message.password)
  })
  if (!requestChannel) return undefined
  requestChannel.postMessage({ kind: 'request', email: normalize(email) })
  setTimeout(receive, timeoutMs)
  return reply.finally(() => requestChannel.close())
}

/** Lets all tabs forget the password. */
export function forgetSignUpPassword(email: string): void {
  const messageChannel = openChannel()
  messageChannel?.postMessage({ kind: 'forget', email: normalize(email) })
  messageChannel?.close()
}
