import type { ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { hasPreviousPage } from '../history/pageHistory'
import { RETURNS_ON_BACK } from '../history/returnsOnBack'
import { useOpenPage } from '../history/useOpenPage'
import { BackIcon, HomeIcon } from '../icons/navIcons'
import { LanguageSelector } from '../strings/LanguageSelector'
import { PremiumAmbience } from './PremiumAmbience'
import './PremiumPageShell.css'

export type PremiumPageShellProps = {
  title?: string
  /** Shown instead of the text in `title`. */
  titleNode?: ReactNode
  subtitle?: ReactNode
  /** Content at the right end of the top bar. */
  actions?: ReactNode
  /** A path, or "back" to go back one history entry. */
  backTo?: string
  backLabel?: string
  backTestId?: string
  /** If true, the back button replaces this page's history entry, so that the player cannot return to the page. */
  preventsReturn?: boolean
  showHome?: boolean
  homeTo?: string
  homeLabel?: string
  /** If true, the page does not scroll: its content fills the height, and only panels inside it scroll. */
  noScroll?: boolean
  /** Reserves space for a bottom dock, which the page renders itself. */
  hasBottomDock?: boolean
  /** Additional CSS class, for example for a page with its own background. */
  className?: string
  testId?: string
  children?: ReactNode
}

/** Layout of most pages: a top bar with the page's content below it, designed for landscape screens. */
export function PremiumPageShell({
  title,
  titleNode,
  subtitle,
  actions,
  backTo,
  backLabel = 'Back',
  backTestId = 'pps-back',
  preventsReturn,
  showHome,
  homeTo,
  homeLabel = 'Home',
  noScroll,
  hasBottomDock,
  className,
  testId = 'premium-page',
  children,
}: PremiumPageShellProps) {
  const navigate = useNavigate()
  const openPage = useOpenPage()

  const returns = useLocation().state === RETURNS_ON_BACK
  const backText = returns ? 'Back' : backLabel

  const goBack = () => {
    if (returns ? hasPreviousPage() : backTo === 'back' && window.history.length > 1) navigate(-1)
    else openPage(backTo && backTo !== 'back' ? backTo : '/lobby', { replace: preventsReturn })
  }

  return (
    <div
      className={className ? `pps-root t-premium-shell ${className}` : 'pps-root t-premium-shell'}
      data-testid={testId}
      data-has-bottom-dock={hasBottomDock ? 'true' : undefined}
    >
      <PremiumAmbience />
      <header className="v-bar pps-topbar" data-testid="pps-topbar">
        <div className="pps-left">
          <LanguageSelector compact testId="pps-language-selector" />
          <button
            type="button"
            className="v-reach pps-back"
            data-testid={backTestId}
            aria-label={backText}
            onClick={goBack}
          >
            <BackIcon title="" />
            <span className="pps-chip-label">{backText}</span>
          </button>
          {showHome && (
            <button
              type="button"
              className="v-reach pps-home"
              data-testid="pps-home"
              aria-label={homeLabel}
              title={homeLabel}
              onClick={() => navigate(homeTo || '/lobby')}
            >
              <HomeIcon title="" />
              <span className="pps-chip-label">{homeLabel}</span>
            </button>
          )}
        </div>
        <div className="pps-title-wrap">
          <h1
            className="v-polished v-line pps-title"
            data-testid="pps-title"
            // A node shows the name of the game instead of the page.
            aria-label={titleNode ? title : undefined}
          >
            {titleNode ?? title}
          </h1>
          {subtitle && <div className="v-line pps-subtitle">{subtitle}</div>}
        </div>
        <div className="pps-actions">{actions}</div>
      </header>
      <main className={noScroll ? 'pps-content no-scroll' : 'pps-content'}>
        <div className="pps-content-inner">{children}</div>
      </main>
    </div>
  )
}
