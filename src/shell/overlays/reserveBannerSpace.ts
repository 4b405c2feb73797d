let observer: ResizeObserver | undefined

/**
 * Shortens the pages by the height of the cookie banner, so that the banner does not cover their buttons. Each call
 * replaces the banner of the previous one; without a banner, the pages get their full height.
 */
export function reserveBannerSpace(banner: HTMLElement | null) {
  const { style } = document.documentElement
  observer?.disconnect()
  observer = undefined
  if (!banner) {
    style.removeProperty('--strip-height')
    return
  }
  const reserve = () => style.setProperty('--strip-height', `${banner.offsetHeight}px`)
  // The observer reports only after the layout, so the page would be laid out twice, at first too high.
  reserve()
  observer = new ResizeObserver(reserve)
  observer.observe(banner)
}
