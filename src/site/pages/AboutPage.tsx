import { BuildInfoCard } from '../../lobby/settingsKit/BuildInfoCard'
import { SettingsPolicyLink } from '../../lobby/settingsKit/SettingsPolicyLink'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { buildInfoLine } from '../../shell/product/build'
import { MAKER_ORIGIN } from '../../shell/product/hosts'
import { PRODUCTS } from '../../shell/product/product'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { buildEntries } from '../info/buildEntries'
import { InfoGroup, InfoPage } from '../info/InfoPage'

const POLICIES = [
  {
    icon: '🛡',
    name: 'Privacy Policy',
    desc: "What we collect, how it's used, your choices",
    to: '/legal/privacy',
    testId: 'about-link-privacy',
  },
  {
    icon: '📜',
    name: 'Terms of Service',
    desc: 'Rules of using Velmora 304',
    to: '/legal/terms',
    testId: 'about-link-terms',
  },
  {
    icon: '🚫',
    name: 'No-Gambling Policy',
    desc: 'Virtual play only — no deposits, no withdrawals, no real-money prizes',
    to: '/legal/no-gambling',
    testId: 'about-link-no-gambling',
  },
  {
    icon: '💬',
    name: 'Support',
    desc: 'FAQ, report a problem, build info',
    to: '/support',
    testId: 'about-link-support',
  },
]

export function AboutPage() {
  return (
    <InfoPage
      name="about"
      title="About"
      subtitle="Version · Certified rules · Publisher"
      panelTitle="About Velmora 304"
      icon="✦"
      hero={{ badge: '♛', text: <em>{PRODUCTS.velmora304.tagline} Premium, and virtual play only.</em> }}
    >
      <InfoGroup name="about" heading="About the Game" testId="about-mission">
        <p>
          Velmora 304 is a premium South Asian card game for four players. Its certified card points: J = 30, 9 = 20, A
          = 11, 10 = 10, K = 3, Q = 2, total 304. The server leads every match with friends, so each hand is fair: other
          hands, the closed trump card and cards played face down stay hidden until the rules reveal them.
        </p>
        <p>Virtual play only: no deposits, no withdrawals, no cash-out and no real-money prizes.</p>
        <div className="info-nameplate">
          <small>Published by</small>
          <a
            href={MAKER_ORIGIN ?? productOrigin()}
            target="_blank"
            rel="noopener noreferrer"
            aria-label="Visit Orvelle Games — opens in a new tab"
            data-testid="about-publisher-name"
          >
            ORVELLE GAMES <span aria-hidden="true">↗</span>
          </a>
        </div>
      </InfoGroup>
      <InfoGroup
        name="about"
        heading="Version"
        desc="Tap copy if you need this for support."
        testId="about-version-section"
      >
        <BuildInfoCard
          entries={buildEntries({ version: 'about-version-string', stamp: 'about-build-timestamp' })}
          copyText={buildInfoLine()}
          copyLabel="⧉ Copy build info"
          copiedLabel="✓ Copied"
          copyTestId="about-copy-build"
          testId="about-build-info"
        />
      </InfoGroup>
      <InfoGroup name="about" heading="Legal" desc="Certified policies for trust + compliance." testId="about-legal">
        {POLICIES.map((policy) => (
          <SettingsPolicyLink key={policy.to} {...policy} />
        ))}
      </InfoGroup>
      <SocialFollowFooter testId="about-social-follow" />
    </InfoPage>
  )
}
