/*
 * Builds the About page of the current product as a stack of groups inside InfoPanel: the game
 * with a link to its publisher, any extra groups, the build card, the legal links and the social
 * footer. The caller supplies the hero, the way back and the texts, while the name, the routes and
 * the build details are looked up during rendering. The legal links come from a table of rows that
 * is filled in with the product's name and routes.
 */
import type { ReactNode } from 'react'
import { BuildInfoCard } from '../../lobby/settingsKit/BuildInfoCard'
import { SettingsPolicyLink } from '../../lobby/settingsKit/SettingsPolicyLink'
import { SocialFollowFooter } from '../../shell/follow/SocialFollowFooter'
import { BUILD_STAMP, buildInfoLine, versionLabel } from '../../shell/product/build'
import { MAKER_ORIGIN } from '../../shell/product/hosts'
import { currentProduct, type Product } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { InfoGroup, InfoPanel, type InfoPanelProps } from './InfoPanel'

/**
 * These ids stay bare here, because InfoPanel passes each of them through its own `useTestId`
 * function. Wrapping them here as well would apply that function twice.
 */
const TEST_IDS = { panel: 'about-detail-shell', body: 'about-page-body', hero: 'about-hero' }

/**
 * Each row holds icon, name, description, target and a short key, in the order in which AboutBody
 * takes it apart. The last element is both the React key and the end of the test id, so "privacy"
 * gives `about-link-privacy`, and it must differ between rows.
 */
const linksOf = ({ name, routes }: Product) =>
  [
    ['🛡', 'Privacy Policy', "What we collect, how it's used, your choices", routes.privacy, 'privacy'],
    ['📜', 'Terms of Service', `Rules of using ${name}`, routes.terms, 'terms'],
    [
      '🚫',
      'No-Gambling Policy',
      'Virtual play only — no deposits, no withdrawals, no real-money prizes',
      routes.noGambling,
      'no-gambling',
    ],
    ['💬', 'Support', 'FAQ, report a problem, build info', routes.support, 'support'],
  ] as const

type AboutBodyProps = Pick<InfoPanelProps, 'hero' | 'back'> & {
  /** Paragraphs about the game, shown above the publisher's name. */
  game: ReactNode
  /**
   * Stands under the "Legal" heading. InfoGroup leaves the paragraph out if this is empty.
   */
  legalDesc: string
  /** Additional groups of text, shown between the description and the version. */
  children?: ReactNode
}

/** Body of the About pages: the game, its publisher, the version, and links to further documents. */
export function AboutBody({ hero, back, game, legalDesc, children }: AboutBodyProps) {
  const id = useTestId()
  // Looked up on each render and not once at module load, so that the title and the links follow
  // the product that is current at that moment. The tests rely on this when they set the path and
  // then render.
  const product = currentProduct()
  return (
    <InfoPanel title={`About ${product.name}`} icon="✦" {...{ hero, back }} testIds={TEST_IDS}>
      <InfoGroup page="about" heading="About the Game" testId={id('about-mission')}>
        {game}
        <div className="info-nameplate">
          <small className="v-note">Published by</small>
          <a
            className="v-heading v-reach"
            href={MAKER_ORIGIN ?? productOrigin()}
            target="_blank"
            rel="noopener noreferrer"
            aria-label="Visit Orvelle Games — opens in a new tab"
            data-testid={id('about-publisher-name')}
          >
            ORVELLE GAMES <span aria-hidden="true">↗</span>
          </a>
        </div>
      </InfoGroup>
      {children}
      <InfoGroup
        page="about"
        heading="Version"
        desc="Tap copy if you need this for support."
        testId={id('about-version-section')}
      >
        <BuildInfoCard
          entries={[
            { label: 'App version', value: versionLabel(), valueTestId: id('about-version-string') },
            { label: 'Build', value: BUILD_STAMP, valueTestId: id('about-build-timestamp') },
          ]}
          copyText={buildInfoLine()}
          copyLabel="⧉ Copy build info"
          copyTestId={id('about-copy-build')}
          testId={id('about-build-info')}
        />
      </InfoGroup>
      <InfoGroup page="about" heading="Legal" desc={legalDesc} testId={id('about-legal')}>
        {linksOf(product).map(([icon, name, desc, to, link]) => (
          <SettingsPolicyLink key={link} {...{ icon, name, desc, to }} testId={id(`about-link-${link}`)} />
        ))}
      </InfoGroup>
      <SocialFollowFooter testId={id('about-social-follow')} />
    </InfoPanel>
  )
}
