/*
 * Lays out the sign-in page and decides what its card contains. The form state is created here and
 * handed down to the card, while the pending sign-in comes from a shared store, so a change there
 * swaps the content without a new page.
 */
import type { ReactNode } from 'react'
import { LazyPart } from '../../shell/controls/LazyPart'
import { Link } from '../../shell/history/Link'
import { RETURNS_ON_BACK } from '../../shell/history/returnsOnBack'
import { useStore } from '../../shell/hooks/store'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { EMAIL_LINK_FORM } from '../redirect/loadPendingSignIn'
import { pendingSignIn } from '../redirect/pendingSignIn'
import { SignInCard, type SignInCardProps } from './SignInCard'
import { useSignInForm } from './useSignInForm'
import './SignInBody.css'

/**
 * `form` is left out because this component creates it; the card's other props pass through
 * unchanged.
 */
type SignInBodyProps = Omit<SignInCardProps, 'form'> & {
  /** Animated background. */
  scenery: ReactNode
  /** A `SignInHero`. */
  hero: ReactNode
  /** Content below the legal links. */
  foot?: ReactNode
}

/** All sign-in methods, and the form for a link from an e-mail. Signed-in players are redirected to the lobby. */
export function SignInBody({ scenery, hero, foot, ...card }: SignInBodyProps) {
  const id = useTestId()
  const { name, routes } = currentProduct()
  // Called before the choice below, even if the card is not shown, since hooks must run in every
  // render. Whatever state the hook keeps thus outlives a swap of the card for the link's form.
  const form = useSignInForm(card.copy)
  // Only the kind "form" replaces the card. Other kinds, such as "failed", leave it in place.
  const signIn = useStore(pendingSignIn)
  return (
    <main className="signin-stage" aria-label={`${name} sign-in`} data-testid={id('signin-page')}>
      {scenery}
      {hero}
      <section className="v-card signin-card" aria-labelledby="signin-welcome">
        {signIn.kind === 'form' ? (
          <LazyPart code={EMAIL_LINK_FORM} props={{ form: signIn }} />
        ) : (
          <SignInCard {...card} form={form} />
        )}
      </section>
      <nav className="signin-legal" aria-label="Legal" data-testid={id('signin-legal-rail')}>
        <Link className="v-link" to={routes.privacy} state={RETURNS_ON_BACK}>
          Privacy
        </Link>
        <span aria-hidden="true">·</span>
        <Link className="v-link" to={routes.terms} state={RETURNS_ON_BACK}>
          Terms
        </Link>
        <span aria-hidden="true">·</span>
        <Link className="v-link" to={routes.noGambling} state={RETURNS_ON_BACK}>
          No-Gambling Policy
        </Link>
        {foot && <div className="signin-foot">{foot}</div>}
      </nav>
    </main>
  )
}
