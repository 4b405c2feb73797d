import type { ReactNode } from 'react'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'

type SignInHeroProps = {
  /** Heading level of the game's name. Use 2 on pages whose top bar contains the level 1 heading. */
  level?: 1 | 2
  /** The product's logo and `PublisherLine`, in any order. */
  logo: ReactNode
  wordmark: string
  /** Content below the name, such as the name in the game's local script. */
  below?: ReactNode
  flourish: ReactNode
  tagline: string
  /** Marks private tables as "coming soon". */
  arePrivateTablesComing?: boolean
}

/** The game's name, tagline and main features, next to the sign-in card. */
export function SignInHero(props: SignInHeroProps) {
  const { level = 1, logo, wordmark, below, flourish, tagline, arePrivateTablesComing } = props
  const id = useTestId()
  const Heading = `h${level}` as const
  return (
    <header className="signin-hero">
      {logo}
      <Heading className="signin-wordmark">
        {level === 1 && <span className="v-unseen">Sign in to </span>}
        <Link to={currentProduct().routes.home}>{wordmark}</Link>
      </Heading>
      {below}
      {flourish}
      <p className="signin-tagline">{tagline}</p>
      <ul className="signin-chips" aria-label="What you'll find inside" data-testid={id('signin-trust-chips')}>
        <li className="v-chip">Pure skill</li>
        <li className="v-chip">Private tables{arePrivateTablesComing && ' soon'}</li>
        <li className="v-chip">No gambling</li>
      </ul>
    </header>
  )
}

export function PublisherLine() {
  const id = useTestId()
  return (
    <div className="signin-publisher" data-testid={id('signin-publisher-brand')}>
      <span>ORVELLE</span> <i aria-hidden="true">◆</i> <span>GAMES</span>
    </div>
  )
}
