/*
 * Fills the shared sign-in hero with the Kestani 29 brand: publisher line and coin above, Bengali
 * name below the wordmark, and the ornament as flourish.
 */
import { PublisherLine, SignInHero } from '../../accounts/signin/SignInHero'
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { PRODUCTS } from '../../shell/product/product'
import { KestaniSignInFlourish } from './KestaniSignInScenery'

/**
 * An omitted level is passed on as undefined, which leaves the choice to SignInHero.
 */
export const KestaniSignInHero = ({ level }: { level?: 1 | 2 }) => (
  <SignInHero
    level={level}
    logo={
      <>
        <PublisherLine />
        <Kestani29Coin29 className="k29-si-coin" />
      </>
    }
    wordmark="KESTANI 29"
    below={
      <Bn as="p" className="k29-si-native">
        কেস্তানি ২৯
      </Bn>
    }
    flourish={<KestaniSignInFlourish />}
    tagline={PRODUCTS.kestani29.tagline}
    arePrivateTablesComing
  />
)
