import type { ReactNode } from 'react'
import { ProductPage } from '../../shell/chrome/ProductPage'
import { PRODUCTS } from '../../shell/product/product'
import { withBengaliSpans } from '../brand/Bn'
import { Kestani29Wordmark } from '../brand/Kestani29Brand'
import { KESTANI_PAGE_SETTINGS, type KestaniPageName, type KestaniPageSettings } from './kestaniPageSettings'
import { kestaniPageTitle } from './useKestaniPageTitle'

type KestaniHubFrameProps = {
  page: KestaniPageName
  /** Buttons at the right end of the top bar. */
  actions?: ReactNode
  /** True if the player must not return to this page with Back, for example because it would start a new match. */
  preventsReturn?: boolean
  children: ReactNode
}

/** The layout of all pages of Kestani 29: top bar, title and dock. `KESTANI_PAGE_SETTINGS` has the settings of each page. */
export function KestaniHubFrame({ page, actions, preventsReturn, children }: KestaniHubFrameProps) {
  const pageSettings: KestaniPageSettings = KESTANI_PAGE_SETTINGS[page]
  const { tabTitle, isTitleShown, wordmarkTestId = 'kestani29-topbar-brand', subtitle } = pageSettings
  const frame = {
    ...pageSettings,
    documentTitle: kestaniPageTitle(tabTitle),
    titleNode: isTitleShown ? undefined : <Kestani29Wordmark className="k29-topbar-brand" testId={wordmarkTestId} />,
    subtitle: withBengaliSpans(['কেস্তানি ২৯', subtitle].filter(Boolean).join(' · ')),
  }
  return (
    <ProductPage product={PRODUCTS.kestani29} frame={frame} actions={actions} preventsReturn={preventsReturn}>
      {children}
    </ProductPage>
  )
}
