import { encodeUrlPart } from './siteOrigin'
import { withoutLink } from './withoutLink'

export const whatsappShareUrl = (text: string) => `https://wa.me/?text=${encodeUrlPart(text)}`

/** Telegram adds the link above the text, so the text must not contain the link or end in “at”. */
export function telegramShareUrl(url: string, text: string): string {
  const textBelowLink = withoutLink(text, url).replace(/Play free at$/, 'Play free.')
  return `https://t.me/share/url?url=${encodeUrlPart(url)}&text=${encodeUrlPart(textBelowLink)}`
}

export const facebookShareUrl = (url: string) => `https://www.facebook.com/sharer/sharer.php?u=${encodeUrlPart(url)}`

export function openInNewWindow(url: string) {
  if (typeof window !== 'undefined') window.open(url, '_blank', 'noopener,noreferrer')
}
