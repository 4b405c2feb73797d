/*
 * Renders a press kit from two sources: a record with the fixed content of a product, and separate
 * props for the texts and nodes that the page supplies. PressKit goes through its sections in a
 * fixed order and maps each list to rows, swatches or download links, while Preview picks the
 * element for each file. Neither holds state. The test ids start with the prefix from the record
 * and pass through useTestId.
 */
import type { ReactNode } from 'react'
import { HeroHead } from '../../shell/controls/HeroHead'
import { TileGrid } from '../../shell/controls/TileGrid'
import { PRESS_MAIL } from '../../shell/product/contacts'
import { useTestId } from '../../shell/product/testIds'
import '../../shell/styles/reading.css'
import './PressKit.css'

/** Preview of a downloadable file: the image or video itself, or an icon. */
type AssetPreview = { readonly kind: 'image' | 'video' } | { readonly kind: 'glyph'; readonly glyph: string }
/**
 * The union by kind survives the intersection, so glyph can be read only after kind has been
 * checked, as Preview does. The name is also the React key and must be unique within a kit. The
 * href serves both preview and download; browsers honour the download attribute for files of the
 * same origin, so one on another host may open instead of being saved.
 */
export type PressAsset = AssetPreview & { readonly name: string; readonly sub: string; readonly href: string }
export type BrandSwatch = {
  readonly name: string
  /**
   * A CSS colour with its '#'. It is the background, the visible code and the React key, so no two
   * swatches of a palette may share a value.
   */
  readonly hex: string
  readonly role: string
  /** Whether the colour is light, so that dark text is needed on it. */
  readonly isLight?: boolean
}

export type PressKitRecord = {
  /** Prefix of all test ids on the page. */
  readonly testIdPrefix: string
  /**
   * Only these three headings vary by kit; "Pitch", "Features" and "Contact" are fixed in the
   * component.
   */
  readonly headings: Readonly<Record<'facts' | 'palette' | 'assets', string>>
  /**
   * The lead is the React key and must be unique. It is written without a full stop, since the
   * component adds one after it.
   */
  readonly features: readonly (readonly [lead: string, text: string])[]
  readonly palette: readonly BrandSwatch[]
  readonly assets: readonly PressAsset[]
  /** Functions that return the last part of the test id of a colour or a file. */
  readonly slugs: { swatch: (swatch: BrandSwatch) => string; asset: (asset: PressAsset) => string }
  /**
   * The mail address and a full stop are placed between the two, so lead has to run on into an
   * address, as in "write to", and reply has to begin a new sentence.
   */
  readonly contact: { readonly lead: string; readonly reply: string }
}

type PressKitProps = {
  kit: PressKitRecord
  eyebrow: string
  title: string
  /** The game's name in its original script. */
  nativeTitle?: ReactNode
  introduction: ReactNode
  /**
   * Labels are React keys, so a row that a page appends must not repeat an earlier label.
   */
  facts: readonly (readonly [label: string, value: ReactNode])[]
  pitch: ReactNode
  /** Back link at the end of the page. */
  backLink: ReactNode
}

/** Press kit with facts, colours and downloads for journalists. */
export function PressKit({ kit, eyebrow, title, nativeTitle, introduction, facts, pitch, backLink }: PressKitProps) {
  const id = useTestId()
  const { testIdPrefix, headings, features, palette, assets, slugs, contact } = kit
  return (
    <div className="press-shell" data-testid={id(`${testIdPrefix}-root`)}>
      <HeroHead roomy align="start" eyebrow={eyebrow} title={title} subtitle={nativeTitle} />
      <p>{introduction}</p>

      <section>
        <h3 className="v-eyebrow">{headings.facts}</h3>
        <dl className="press-facts" data-testid={id(`${testIdPrefix}-fact-sheet`)}>
          {facts.map(([label, value]) => (
            <div key={label}>
              <dt>{label}</dt>
              <dd>{value}</dd>
            </div>
          ))}
        </dl>
      </section>

      <section>
        <h3 className="v-eyebrow">Pitch</h3>
        <p data-testid={id(`${testIdPrefix}-pitch`)}>{pitch}</p>
      </section>

      <section>
        <h3 className="v-eyebrow">Features</h3>
        <ul>
          {features.map(([lead, text]) => (
            <li key={lead}>
              <b>{lead}.</b> {text}
            </li>
          ))}
        </ul>
      </section>

      <section>
        <h3 className="v-eyebrow">{headings.palette}</h3>
        <TileGrid className="press-palette" data-testid={id(`${testIdPrefix}-palette`)}>
          {palette.map((swatch) => (
            <div
              key={swatch.hex}
              className="press-swatch"
              style={{ background: swatch.hex, color: swatch.isLight ? '#1a0f02' : '#fff' }}
              data-testid={id(`${testIdPrefix}-swatch-${slugs.swatch(swatch)}`)}
            >
              <b>{swatch.name}</b>
              <code>{swatch.hex}</code>
              <span>{swatch.role}</span>
            </div>
          ))}
        </TileGrid>
      </section>

      <section>
        <h3 className="v-eyebrow">{headings.assets}</h3>
        <TileGrid className="press-assets" data-testid={id(`${testIdPrefix}-assets`)}>
          {assets.map((asset) => (
            <a
              key={asset.name}
              href={asset.href}
              download
              className="v-card v-tile press-asset"
              data-lifts
              data-testid={id(`${testIdPrefix}-asset-${slugs.asset(asset)}`)}
            >
              <Preview asset={asset} />
              <b>{asset.name}</b>
              <small className="v-note">{asset.sub}</small>
              <span>Download →</span>
            </a>
          ))}
        </TileGrid>
      </section>

      <section>
        <h3 className="v-eyebrow">Contact</h3>
        <p className="v-card" data-testid={id(`${testIdPrefix}-contact`)}>
          {contact.lead} <a href={`mailto:${PRESS_MAIL}`}>{PRESS_MAIL}</a>. {contact.reply}
        </p>
      </section>
      <hr />
      {backLink}
    </div>
  )
}

/**
 * Each kind has its own case and there is no default, so a kind added to the type needs a case
 * here too, or its tile gets no preview.
 */
function Preview({ asset }: { asset: PressAsset }) {
  switch (asset.kind) {
    case 'video':
      // It has neither controls nor autoplay, so it stands still as a preview. The preload value
      // asks the browser for metadata only, which spares visitors the full clip until they
      // download it.
      return <video src={asset.href} muted playsInline preload="metadata" />
    case 'image':
      // The files come after four other sections, so lazy loading lets the browser put off
      // fetching them until the reader gets near.
      return <img src={asset.href} alt={asset.name} loading="lazy" />
    case 'glyph':
      // Hidden from screen readers, as the link already holds the name of the file as text.
      return <i aria-hidden="true">{asset.glyph}</i>
  }
}
