import type { ReactNode } from 'react'
import { useDocumentTitle } from '../hooks/useDocumentTitle'
import { dockRoutesOf, type Product } from '../product/product'
import { TestIdPrefixContext } from '../product/testIds'
import { PremiumBottomDock } from './PremiumBottomDock'
import { PremiumPageShell } from './PremiumPageShell'

/** What a product's table of pages says of one of them. */
export type PageFrame = {
  readonly path: string
  /** The title of the browser's tab; a page without one keeps that of the page before. */
  readonly documentTitle?: string
  readonly title: string
  readonly titleNode?: ReactNode
  readonly subtitle?: ReactNode
  readonly back: { readonly to: string; readonly label?: string }
  /** Where the Home chip leads; without it there is none. */
  readonly home?: string
  /** A fixed page lays itself out in the whole of the height; the others scroll in the middle column. */
  readonly content: 'fixed' | 'scrolls'
  readonly hasDock: boolean
  readonly testId: string
}

type ProductPageProps = {
  product: Product
  frame: PageFrame
  /** The right end of the top bar. */
  actions?: ReactNode
  /** What it showed is over, and Back must not begin it anew. */
  isOver?: boolean
  children: ReactNode
}

/** A page of either product: its frame by one row of data, and the body, whose test ids get the product's prefix. */
export function ProductPage({ product, frame, actions, isOver, children }: ProductPageProps) {
  const { path, back, home, hasDock } = frame
  useDocumentTitle(frame.documentTitle)
  return (
    <TestIdPrefixContext value={product.testIdPrefix}>
      <PremiumPageShell
        title={frame.title}
        titleNode={frame.titleNode}
        subtitle={frame.subtitle}
        actions={actions}
        backTo={back.to}
        backLabel={back.label}
        isOver={isOver}
        showHome={home !== undefined}
        homeTo={home}
        noScroll={frame.content === 'fixed'}
        hasBottomDock={hasDock}
        testId={frame.testId}
      >
        {children}
        {hasDock && (
          <PremiumBottomDock
            activeRoute={path}
            testId={`${product.testIdPrefix || 'premium-'}bottom-dock`}
            routes={dockRoutesOf(product)}
          />
        )}
      </PremiumPageShell>
    </TestIdPrefixContext>
  )
}
