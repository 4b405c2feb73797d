import { onPhoneBridge } from '../device/bridge'
import { copyText } from '../device/copyText'
import { withoutLink } from './withoutLink'

export type SharePayload = { title: string; text: string; url: string }

/** `cancelled`: the player closed a share sheet, so nothing else was tried. */
export type ShareOutcome = 'native-shared' | 'web-shared' | 'copied' | 'failed' | 'cancelled'

function isCancellation(error: unknown): boolean {
  return error instanceof Error && (error.name === 'AbortError' || /cancel|aborted|dismiss/i.test(error.message))
}

/** Undefined when this means did not work and the next one should be tried. */
async function attempt(share: () => Promise<unknown>, done: ShareOutcome): Promise<ShareOutcome | undefined> {
  try {
    await share()
    return done
  } catch (error) {
    return isCancellation(error) ? 'cancelled' : undefined
  }
}

/**
 * Shares by the phone's sheet, else the browser's, else the clipboard. Never fails. Sheets write the link below the
 * text by themselves, so a text that holds it already goes there without it.
 */
export async function shareWithFallback({ title, text: wholeText, url }: SharePayload): Promise<ShareOutcome> {
  const text = withoutLink(wholeText, url)
  if (onPhoneBridge()) {
    const outcome = await attempt(async () => {
      const { Share } = await import('@capacitor/share')
      await Share.share({ title, text, url, dialogTitle: title })
    }, 'native-shared')
    if (outcome) return outcome
  }
  if (typeof navigator !== 'undefined' && typeof navigator.share === 'function') {
    const outcome = await attempt(() => navigator.share({ title, text, url }), 'web-shared')
    if (outcome) return outcome
  }
  return (await copyText(text !== wholeText || !url ? wholeText : `${text} ${url}`)) ? 'copied' : 'failed'
}
