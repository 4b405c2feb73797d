import { onceConsented } from '../../shell/consent/consent'
import { asksNotToBeTracked } from '../../shell/consent/doNotTrack'

/**
 * Reach figures of the web pages: a deployment may name the address of its analytics tag and of its advertising
 * pixel. Each is fetched only after the matching consent, and never for a browser that asks not to be tracked.
 */
export function loadPageTags() {
  if (asksNotToBeTracked()) return
  const tags = [
    ['analytics', import.meta.env.VITE_WEB_TAG_URL],
    ['marketing', import.meta.env.VITE_PIXEL_URL],
  ] as const
  for (const [category, address] of tags) {
    if (!address) continue
    onceConsented(category, () => {
      const script = document.createElement('script')
      script.async = true
      script.src = address
      document.head.append(script)
    })
  }
}
