import type { ReactNode } from 'react'
import { useDocumentTitle } from '../hooks/useDocumentTitle'
import { dockRoutesOf, type Product } from '../product/product'
import { TestIdPrefixContext } from '../product/testIds'
import { PremiumBottomDock } from './PremiumBottomDock'
import { PremiumPageShell } from './PremiumPageShell'

/** The layout settings of a page. */
export type PageFrame = {
  readonly path: string
  /** Title of the browser tab. Without one, the previous title stays. */
  readonly documentTitle?: string
  readonly title: string
  readonly titleNode?: ReactNode
  readonly subtitle?: ReactNode
  readonly back: { readonly to: string; readonly label?: string }
  /** Target of the home button. Without one, the page has no home button. */
  readonly home?: string
  /** A "fixed" page uses the full height for its own layout; "scrolls" is a centred column that scrolls. */
  readonly content: 'fixed' | 'scrolls'
  readonly hasDock: boolean
  readonly testId: string
}

type ProductPageProps = {
  product: Product
  frame: PageFrame
  /** Content at the right end of the top bar. */
  actions?: ReactNode
  /** True if the player must not return to this page with Back, for example to a finished match. */
  preventsReturn?: boolean
  children: ReactNode
}

/**
 * Layout of a page of Velmora 304 or Kestani 29, configured by `frame`. Test ids inside the page get the product's
 * prefix.
 */
export function ProductPage({ product, frame, actions, preventsReturn, children }: ProductPageProps) {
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
        preventsReturn={preventsReturn}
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
