/*
 * Fills the shared support page with the Kestani 29 hero, questions and wording for a problem
 * report. `SupportBody` receives it all as props, and the page keeps no state.
 */
import { Bn } from '../../game29/brand/Bn'
import { Kestani29Coin29 } from '../../game29/brand/Kestani29Brand'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { PRODUCTS } from '../../shell/product/product'
import { SupportBody } from '../../site/info/SupportBody'
import { KESTANI_SUPPORT_FAQ } from '../info/kestaniSupportFaq'

import '../frame/kestaniPage.css'

/**
 * Used twice: in the text that tells players what the first line of a report says, and as the
 * value handed over for the report itself. Keep it one constant, or the instructions could differ
 * from what is sent.
 */
const REPORTED_GAME = 'Kestani 29 (kestani29)'

/**
 * The back link leads to the lobby of Kestani 29, not to that of another product.
 */
export const KestaniSupportPage = () => (
  <KestaniHubFrame page="support">
    <SupportBody
      testIdPrefix="sp"
      bodyId="sp-body"
      title="Kestani 29 Support"
      back={{ to: PRODUCTS.kestani29.routes.lobby, label: 'Back to lobby' }}
      hero={{
        logo: <Kestani29Coin29 />,
        text: (
          <>
            Read the answers below, or report a problem with the build that you are running. A report never holds your
            cards, your hand or the hidden <em>Kestani</em>.
          </>
        ),
        below: (
          <span>
            <Bn className="k29-ruled">কেস্তানি ২৯ · সহায়তা</Bn>
          </span>
        ),
      }}
      faq={KESTANI_SUPPORT_FAQ}
      faqDesc="Quick answers to the most common Kestani 29 questions."
      reportDesc={
        <>
          Send us a short note: what you did, what you expected, and what happened. Include the build line below, so
          that we know the exact version. The first line says <code>Game: {REPORTED_GAME}</code>, so that your report
          reaches the right people at once.
        </>
      }
      reportedGame={REPORTED_GAME}
      versionRow="App"
    />
  </KestaniHubFrame>
)
