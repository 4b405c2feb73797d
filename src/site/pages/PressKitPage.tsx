import '../../shell/styles/reading.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { PRESS_MAIL } from '../../shell/product/contacts'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { BRAND_PALETTE, PRESS_ASSETS, PRESS_FACTS, PRESS_FEATURES, type PressAsset } from '../press/pressKit'
import './PressKitPage.css'

const slugOf = (href: string) => href.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, '')

const LIGHT = ['#F5EFE0', '#F1D27A']

export function PressKitPage() {
  const site = productOrigin()
  return (
    <main className="press-shell" data-testid="press-kit-page">
      <div className="press-sheet">
        <Link to="/" className="reading-back" data-testid="press-back-home">
          ← Back to home
        </Link>
        <p className="reading-eyebrow">Press · media kit</p>
        <h1>Velmora 304 — press kit</h1>
        <p>
          Everything you need to cover the game is on this page: no non-disclosure agreement, no e-mail gate. All of it
          can be downloaded below.
        </p>

        <section>
          <h2>Fact sheet</h2>
          <dl className="press-facts">
            {PRESS_FACTS.map(([label, value]) => (
              <Fact key={label} label={label}>
                {value}
              </Fact>
            ))}
            <Fact label="Website">
              <a href={site}>{new URL(site).host}</a>
            </Fact>
          </dl>
        </section>

        <section>
          <h2>Pitch</h2>
          <p>
            304 is the card game of South Asian evenings: a bidding war, a secret trump, and tricks of four cards.
            Velmora 304 rebuilds it as a fast online game and leaves out the gambling trappings of mobile cards. It is
            free to play, purchases are cosmetic only, and tournaments pay in cosmetics and soft currency. There are no
            stakes and no withdrawals.
          </p>
        </section>

        <section>
          <h2>Features</h2>
          <ul>
            {PRESS_FEATURES.map(([lead, text]) => (
              <li key={lead}>
                <b>{lead}.</b> {text}
              </li>
            ))}
          </ul>
        </section>

        <section>
          <h2>Brand palette</h2>
          <div className="press-palette">
            {BRAND_PALETTE.map(({ name, hex, role }) => (
              <div
                key={hex}
                className="press-swatch"
                style={{ background: hex, color: LIGHT.includes(hex) ? '#1a0f02' : '#fff' }}
                data-testid={`press-swatch-${hex.slice(1)}`}
              >
                <b>{name}</b>
                <code>{hex}</code>
                <span>{role}</span>
              </div>
            ))}
          </div>
        </section>

        <section>
          <h2>Assets</h2>
          <div className="press-assets">
            {PRESS_ASSETS.map((asset) => (
              <a
                key={asset.href}
                href={asset.href}
                download
                className="press-asset"
                data-testid={`press-asset-${slugOf(asset.href)}`}
              >
                <AssetPreview {...asset} />
                <b>{asset.name}</b>
                <small>{asset.sub}</small>
                <span>Download →</span>
              </a>
            ))}
          </div>
        </section>

        <section>
          <h2>Contact</h2>
          <p className="press-contact">
            For press, coverage and partnerships, or anything that this page forgot, write to{' '}
            <a href={`mailto:${PRESS_MAIL}`}>{PRESS_MAIL}</a>. Reply time: 1 business day during the preview window.
          </p>
        </section>
        <hr />
        <Link to="/" className="reading-back">
          ← Back to home
        </Link>
      </div>
    </main>
  )
}

function Fact({ label, children }: { label: string; children: ReactNode }) {
  return (
    <>
      <dt>{label}</dt>
      <dd>{children}</dd>
    </>
  )
}

function AssetPreview({ kind, href, name }: PressAsset) {
  return kind === 'video' ? (
    <video src={href} muted playsInline preload="metadata" />
  ) : (
    <img src={href} alt={name} loading="lazy" />
  )
}
