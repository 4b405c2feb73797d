/*
 * Turns a `LegalDocument` into a pager with one page for each section. The fragment of the URL
 * decides which page comes first, and each block of a section is passed to `PolicyBlock`, which
 * picks the element. Texts with inline marks go on to `RichText`, which parses them on each
 * render. The component holds no state of its own; the button for cookie settings writes to a
 * store shared with the consent code.
 */
import '../../shell/styles/reading.css'
import { useLocation } from 'react-router'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { cookieSettingsOpen } from '../../shell/consent/consent'
import { Banner } from '../../shell/controls/Banner'
import { Button } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import { LegalMeta } from './LegalMeta'
import { type LegalBlock, type LegalDocument, parseInlineText } from './legalText'
import './LegalPager.css'

/** Shows the sections of a legal document side by side. */
export function LegalPager({ policy }: { policy: LegalDocument }) {
  const id = useTestId()
  const { hash } = useLocation()
  // In the privacy policy the cookie section is the third one, so `#cookies` gives index 2. Any
  // other fragment starts at the first page.
  const firstIndex = hash === '#cookies' ? policy.sections.findIndex(({ isAboutCookies }) => isAboutCookies) : 0
  // The fragment is also the key: when it changes while the document is open, React mounts the
  // pager again, and the new `initialIndex` takes effect.
  return (
    <LandscapePages key={hash} initialIndex={firstIndex} totalLabel={policy.pagerLabel} testId={id(policy.pagerTestId)}>
      {policy.sections.map((section, sectionIndex) => (
        <LandscapePage key={section.testId} testId={id(section.testId)}>
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the text */}
          <div className="legal-page v-reading" tabIndex={0}>
            <Card as="div" className="legal-card">
              {sectionIndex === 0 && <LegalMeta meta={`Last updated: ${policy.date}`} />}
              {section.blocks.map((block, index) => (
                <PolicyBlock key={index} block={block} />
              ))}
              {section.isAboutCookies && (
                <Button data-testid="privacy-cookie-settings" onClick={() => cookieSettingsOpen.write(true)}>
                  Cookie settings
                </Button>
              )}
            </Card>
          </div>
        </LandscapePage>
      ))}
    </LandscapePages>
  )
}

/**
 * There is one case for each kind of `LegalBlock` and no default, so a new kind needs a case here
 * as well as a tag in `renderBlock` of the standalone documents.
 */
function PolicyBlock({ block }: { block: LegalBlock }) {
  switch (block.kind) {
    case 'heading':
      return <Banner>{block.text}</Banner>
    case 'subheading':
      return <h3 className="v-heading">{block.text}</h3>
    case 'paragraph':
      // A paragraph with `lang` is marked as a whole and shown as it is, so marks such as `**`
      // would stay visible in it. Other paragraphs are parsed, which finds Bengali words one by
      // one.
      return <p lang={block.lang}>{block.lang ? block.text : <RichText text={block.text} />}</p>
    case 'list':
      return (
        <ul>
          {block.items.map((item) => (
            <li key={item}>
              <RichText text={item} />
            </li>
          ))}
        </ul>
      )
  }
}

/**
 * The index is enough as a key, because the parts are derived from the text alone and hold no
 * state.
 */
const RichText = ({ text }: { text: string }) =>
  parseInlineText(text).map((inlineTexts, index) => {
    if (inlineTexts.kind === 'bold') return <strong key={index}>{inlineTexts.text}</strong>
    if (inlineTexts.kind === 'italic') return <em key={index}>{inlineTexts.text}</em>
    if (inlineTexts.kind === 'bengali')
      return (
        <span key={index} lang="bn">
          {inlineTexts.text}
        </span>
      )
    if (inlineTexts.kind === 'link')
      return (
        <a key={index} href={inlineTexts.href}>
          {inlineTexts.text}
        </a>
      )
    // Only `plain` is left at this point. A bare string in an array needs no key.
    return inlineTexts.text
  })
