/*
 * Supplies the shared PressKit with the facts, pitch and downloads of Kestani 29. Nearly all of
 * the content is fixed at load; only the website is worked out on rendering, which is why its row
 * is appended to the facts in the page.
 */
import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { MAKER_ORIGIN } from '../../shell/product/hosts'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { PressKit } from '../../site/press/PressKit'
import { BackToLobby } from '../frame/BackToLobby'
import { KESTANI_PRESS_KIT } from '../info/kestaniPressKit'

/**
 * An element rather than a string, because the Bengali part needs its Bn wrapper. It is used in
 * the first fact and again at the start of the pitch.
 */
const NAME = (
  <>
    Kestani 29 (<Bn>কেস্তানি ২৯</Bn>)
  </>
)

/**
 * Pairs of label and value in a fixed order. A value may be an element, as in the language row,
 * where one word is set in Bengali.
 */
const FACTS: readonly (readonly [label: string, value: ReactNode])[] = [
  ['Title', NAME],
  ['Studio', 'Orvelle Games (independent)'],
  ['Genre', 'Trick-taking card game · trump · four-player partnership'],
  ['Family', 'Kestani 29 · sibling of Velmora 304 and of the Pellicor variant from Kerala'],
  ['Platforms', 'Web · Android (closed test) · iOS (planned)'],
  ['Players', 'Four in partnership, 2v2 · solo against bots · private table with friends (coming)'],
  ['Gambling', 'None: virtual coins only, no real-money play'],
  ['Status', 'Closed preview (2026-05) → Open beta → v1.0 launch'],
  ['Price', 'Free-to-play · cosmetics for coins won at the table · nothing sold for money today'],
  [
    'Language',
    <>
      English, with Bengali titles (<Bn>বাংলা</Bn>, set in Hind Siliguri) · Hindi (planned)
    </>,
  ],
]

function WebsiteLink() {
  // The product's own origin steps in only if the maker's origin is null or undefined. Either
  // value must include the scheme, since new URL() throws on a bare host name. The link text then
  // shows the host without the scheme.
  const site = MAKER_ORIGIN ?? productOrigin()
  return (
    <a href={site} target="_blank" rel="noopener noreferrer">
      {new URL(site).host}
    </a>
  )
}

export const KestaniPressKitPage = () => (
  <KestaniHubFrame page="pressKit">
    <PressKit
      kit={KESTANI_PRESS_KIT}
      eyebrow="Press · Media kit"
      title="Kestani 29 — press kit"
      nativeTitle={
        <Bn as="p" className="v-hero-subtitle">
          কেস্তানি ২৯ · প্রেস কিট
        </Bn>
      }
      introduction="Everything you need to cover Kestani 29, the Bengali partnership trick-taking classic from Orvelle Games, is on this page. There is no NDA and no e-mail gate."
      facts={[...FACTS, ['Website', <WebsiteLink key="site" />]]}
      pitch={
        <>
          {NAME} is the partnership game of Bengali evenings: a bidding war, a hidden trump that its owner calls the{' '}
          <em>Kestani</em>, the moment it is revealed, and tricks of four cards. We rebuilt it as a fast online game and
          left the gambling trappings out. It is free to play, and coins buy cosmetics only; tournaments are still to
          come. There are no stakes, no withdrawals and no pressure on your wallet.
        </>
      }
      backLink={<BackToLobby code="pk" />}
    />
  </KestaniHubFrame>
)
