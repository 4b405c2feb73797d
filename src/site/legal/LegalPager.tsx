import '../../shell/styles/reading.css'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { Banner } from '../../shell/controls/Banner'
import { Card } from '../../shell/controls/Card'
import { useTestId } from '../../shell/product/testIds'
import { LegalMeta } from './LegalMeta'
import { type LegalBlock, type LegalDocument, parseInlineText } from './legalText'
import './LegalPager.css'

/** Shows the sections of a legal document side by side. */
export function LegalPager({ policy }: { policy: LegalDocument }) {
  const id = useTestId()
  return (
    <LandscapePages totalLabel={policy.pagerLabel} testId={id(policy.pagerTestId)}>
      {policy.sections.map((section, sectionIndex) => (
        <LandscapePage key={section.testId} testId={id(section.testId)}>
          {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keyboard users need the focus to scroll the text */}
          <div className="legal-page v-reading" tabIndex={0}>
            <Card as="div" className="legal-card">
              {sectionIndex === 0 && <LegalMeta meta={`Last updated: ${policy.date}`} />}
              {section.blocks.map((block, index) => (
                <PolicyBlock key={index} block={block} />
              ))}
            </Card>
          </div>
        </LandscapePage>
      ))}
    </LandscapePages>
  )
}

function PolicyBlock({ block }: { block: LegalBlock }) {
  switch (block.kind) {
    case 'heading':
      return <Banner>{block.text}</Banner>
    case 'subheading':
      return <h3 className="v-heading">{block.text}</h3>
    case 'paragraph':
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
    return inlineTexts.text
  })
