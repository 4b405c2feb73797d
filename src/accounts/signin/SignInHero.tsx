import type { ReactNode } from 'react'
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'

type SignInHeroProps = {
  /** Second where the page's bar has the first heading. */
  level?: 1 | 2
  /** The product's mark and `PublisherLine`, in the order it wants them. */
  mark: ReactNode
  wordmark: string
  /** The name in the script of the game's home, and whatever else stands below it. */
  below?: ReactNode
  flourish: ReactNode
  tagline: string
  /** Private tables are still to come. */
  arePrivateTablesComing?: boolean
}

/** Whose door this is, and what waits behind it. */
export function SignInHero(props: SignInHeroProps) {
  const { level = 1, mark, wordmark, below, flourish, tagline, arePrivateTablesComing } = props
  const id = useTestId()
  const Heading = `h${level}` as const
  return (
    <header className="signin-hero">
      {mark}
      <Heading className="signin-wordmark">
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
