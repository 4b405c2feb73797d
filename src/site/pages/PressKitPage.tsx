/*
 * Joins the fixed press kit record with the texts of this page and renders both inside the page
 * shell. The record brings features, colours and files; the page adds title, introduction, pitch
 * and back link, and appends a website row to the fact list.
 */
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { ButtonLink } from '../../shell/controls/Button'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { PressKit } from '../press/PressKit'
import { PRESS_FACTS, VELMORA_PRESS_KIT } from '../press/velmoraPressKit'

export function PressKitPage() {
  // Has to be an absolute URL, because new URL() throws on a relative one and the page would not
  // render. The link text is the host alone, while href keeps the full value.
  const site = productOrigin()
  return (
    <PremiumPageShell
      title="Press kit"
      backTo="/"
      backLabel="Back to home"
      backTestId="press-back-home"
      testId="press-kit-page"
    >
      <PressKit
        kit={VELMORA_PRESS_KIT}
        eyebrow="Press · media kit"
        title="Velmora 304 — press kit"
        introduction="Everything you need to cover the game is on this page: no non-disclosure agreement, no e-mail gate. All of it can be downloaded below."
        facts={[
          ...PRESS_FACTS,
          [
            'Website',
            <a key="site" href={site}>
              {new URL(site).host}
            </a>,
          ],
        ]}
        pitch="304 is the card game of South Asian evenings: a bidding war, a secret trump, and tricks of four cards. Velmora 304 rebuilds it as a fast online game and leaves out the gambling trappings of mobile cards. It is free to play, and coins buy cosmetics only. There are no real-money stakes and no withdrawals."
        backLink={
          <ButtonLink size="small" to="/">
            ← Back to home
          </ButtonLink>
        }
      />
    </PremiumPageShell>
  )
}
