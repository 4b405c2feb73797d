/*
 * Fills `SignInHero` with the logo, publisher line, wordmark, flourish and tagline of Velmora 304.
 * Only `level` comes from the caller, and it is passed on unchanged.
 */
import { Velmora304RoyalLogo } from '../../shell/chrome/Velmora304RoyalLogo'
import { PublisherLine, SignInHero } from './SignInHero'
import { SignInFlourish } from './SignInScenery'

export const VelmoraSignInHero = ({ level }: { level?: 1 | 2 }) => (
  <SignInHero
    level={level}
    logo={
      <>
        <Velmora304RoyalLogo size={72} className="signin-logo" testId="signin-logo" />
        <PublisherLine />
      </>
    }
    wordmark="VELMORA 304"
    flourish={<SignInFlourish className="signin-flourish" />}
    tagline="Four seats, two teams, one hidden trump."
  />
)
