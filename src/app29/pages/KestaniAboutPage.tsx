import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { KESTANI_PAGE_SETTINGS } from '../../game29/frame/kestaniPageSettings'
import { AboutBody } from '../../site/info/AboutBody'
import { KestaniHeritage } from '../about/KestaniHeritage'
import './KestaniAboutPage.css'

/** About page: the game, its history and its publisher. */
export const KestaniAboutPage = () => (
  <KestaniHubFrame page="about">
    <AboutBody
      back={KESTANI_PAGE_SETTINGS.about.back}
      hero={{
        logo: <Kestani29Coin29 />,
        text: <em>The Bengali Partnership Trick-Taking Classic — premium, virtual play only.</em>,
        below: <Bn>কেস্তানি ২৯ · বাংলা ক্লাসিক</Bn>,
      }}
      game={
        <div className="k29-about-game">
          <p>
            Kestani 29 (<Bn>কেস্তানি ২৯</Bn>) is a premium four-player Bengali partnership card game. Its certified
            ruleset counts <b>J = 3, 9 = 2, A = 1, 10 = 1</b>: 28 points in the cards and 1 for the last trick, 29 per
            hand. Opponents’ hands, the <i>kestani</i> (<Bn>কেস্তানি</Bn>, the hidden trump card) and closed off-suit
            plays stay hidden until the rules reveal them.
          </p>
          <p>
            Virtual play only. No deposits, no withdrawals, no cash-out, no real-money prizes. Built to play forever.
          </p>
        </div>
      }
      legalDesc="How we treat your data, and why nobody plays for money. Shared with the rest of the Orvelle Games studio."
    >
      <KestaniHeritage />
    </AboutBody>
  </KestaniHubFrame>
)
