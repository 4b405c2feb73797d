/*
 * Shows the about screen by filling the page shell and the about body with this product's texts,
 * without props or state.
 */
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { PRODUCTS } from '../../shell/product/product'
import { AboutBody } from '../info/AboutBody'
import { InfoBadge } from '../info/InfoPanel'

/**
 * The way back to the settings is given to both the shell and the body, so a new route or label
 * has to be changed twice. The tagline comes from the product record, but the card points are
 * typed into the text: 30 + 20 + 11 + 10 + 3 + 2 = 76 a suit, and four suits make 304.
 */
export const AboutPage = () => (
  <PremiumPageShell
    title="About"
    subtitle="Version · Certified rules · Publisher"
    backTo="/settings"
    backLabel="Settings"
    noScroll
    testId="about-page"
  >
    <AboutBody
      back={{ to: '/settings', label: 'Settings' }}
      hero={{
        logo: <InfoBadge glyph="♛" />,
        text: <em>{PRODUCTS.velmora304.tagline} Premium, and virtual play only.</em>,
      }}
      game={
        <>
          <p>
            Velmora 304 is a premium South Asian card game for four players. Its certified card points: J = 30, 9 = 20,
            A = 11, 10 = 10, K = 3, Q = 2, total 304. The server leads every match with friends, so each hand is fair:
            other hands, the closed trump card and cards played face down stay hidden until the rules reveal them.
          </p>
          <p>Virtual play only: no deposits, no withdrawals, no cash-out and no real-money prizes.</p>
        </>
      }
      legalDesc="How we treat your data, and why nobody plays for money."
    />
  </PremiumPageShell>
)
