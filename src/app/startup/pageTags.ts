import { whenConsented } from '../../shell/consent/consent'
import { hasDoNotTrack } from '../../shell/consent/doNotTrack'

/**
 * Loads the analytics tag and the advertising pixel if the deployment configures their URLs. Each needs the matching
 * consent, and neither is loaded if the browser sends "Do Not Track".
 */
export function loadPageTags() {
  if (hasDoNotTrack()) return
  const tags = [
    ['analytics', import.meta.env.VITE_WEB_TAG_URL],
    ['marketing', import.meta.env.VITE_PIXEL_URL],
  ] as const
  for (const [category, address] of tags) {
    if (!address) continue
    whenConsented(category, () => {
      const script = document.createElement('script')
      script.async = true
      script.src = address
      document.head.append(script)
    })
  }
}
