import { isPhoneApp } from '../device/bridge'
import { copyText } from '../device/copyText'
import { withoutLink } from './withoutLink'

export type SharePayload = { title: string; text: string; url: string }

/** `cancelled`: the player closed the share dialog, so no fallback was tried. */
export type ShareOutcome = 'native-shared' | 'web-shared' | 'copied' | 'failed' | 'cancelled'

function isCancellation(error: unknown): boolean {
  return error instanceof Error && (error.name === 'AbortError' || /cancel|aborted|dismiss/i.test(error.message))
}

/** Calls `share` and returns the outcome. Returns undefined if sharing failed and the next method should be tried. */
async function attempt(share: () => Promise<unknown>, successOutcome: ShareOutcome): Promise<ShareOutcome | undefined> {
  try {
    await share()
    return successOutcome
  } catch (error) {
    return isCancellation(error) ? 'cancelled' : undefined
  }
}

/**
 * Tries the phone's share dialog, then the browser's, then the clipboard. Never throws. Share dialogs add the link
 * below the text themselves, so the link is removed from the text.
 */
export async function shareWithFallback({ title, text: wholeText, url }: SharePayload): Promise<ShareOutcome> {
  const text = withoutLink(wholeText, url)
  if (isPhoneApp()) {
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
