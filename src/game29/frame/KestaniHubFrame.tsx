import type { ReactNode } from 'react'
import { ProductPage } from '../../shell/chrome/ProductPage'
import { PRODUCTS } from '../../shell/product/product'
import { markBengali } from '../brand/Bn'
import { Kestani29Wordmark } from '../brand/Kestani29Brand'
import { KESTANI_FRAMES, type KestaniFrame, type KestaniPageName } from './kestaniFrames'
import { kestaniPageTitle } from './useKestaniPageTitle'

type KestaniHubFrameProps = {
  page: KestaniPageName
  /** The right end of the top bar. */
  actions?: ReactNode
  /** What it showed is over, and Back must not begin it anew. */
  isOver?: boolean
  children: ReactNode
}

/** The frame of every page of 29, by its row in the table of pages. */
export function KestaniHubFrame({ page, actions, isOver, children }: KestaniHubFrameProps) {
  const row: KestaniFrame = KESTANI_FRAMES[page]
  const { pageText, isTitleShown, wordmarkTestId = 'kestani29-topbar-brand', subtitle } = row
  const frame = {
    ...row,
    documentTitle: pageText === undefined ? undefined : kestaniPageTitle(pageText),
    titleNode: isTitleShown ? undefined : <Kestani29Wordmark className="k29-topbar-brand" testId={wordmarkTestId} />,
    subtitle: markBengali(['কেস্তানি ২৯', subtitle].filter(Boolean).join(' · ')),
  }
  return (
    <ProductPage product={PRODUCTS.kestani29} frame={frame} actions={actions} isOver={isOver}>
      {children}
    </ProductPage>
  )
}
