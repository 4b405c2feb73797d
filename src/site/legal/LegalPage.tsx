import '../../shell/styles/reading.css'
import { LandscapePage } from '../../shell/chrome/LandscapePage'
import { LandscapePages } from '../../shell/chrome/LandscapePages'
import { PremiumPageShell } from '../../shell/chrome/PremiumPageShell'
import { currentProduct } from '../../shell/product/product'
import { LegalMeta } from './LegalMeta'
import { type LegalBlock, type LegalDocument, wordsOf } from './legalText'
import '../../shell/styles/bannerPlate.css'
import './LegalPage.css'

/** A policy, section beside section. */
export function LegalPage({ policy }: { policy: LegalDocument }) {
  const { home, lobby } = currentProduct().routes
  const updated = `Last updated: ${policy.date}`
  return (
    <PremiumPageShell
      title={policy.title}
      subtitle={updated}
      backTo={home}
      showHome
      homeTo={lobby}
      noScroll
      testId={policy.testId}
    >
      <LandscapePages totalLabel={policy.pagerLabel} testId={policy.pagerTestId}>
        {policy.sections.map((section, place) => (
          <LandscapePage key={section.testId} testId={section.testId}>
            {/* biome-ignore lint/a11y/noNoninteractiveTabindex: a text that scrolls is read by keyboard, too */}
            <div className="legal-page v-reading" tabIndex={0}>
              {place === 0 && <LegalMeta meta={updated} />}
              {section.blocks.map((block, index) => (
                <Block key={index} block={block} />
              ))}
            </div>
          </LandscapePage>
        ))}
      </LandscapePages>
    </PremiumPageShell>
  )
}

function Block({ block }: { block: LegalBlock }) {
  switch (block.kind) {
    case 'heading':
      return <h2 className="banner-plate">{block.text}</h2>
    case 'subheading':
      return <h3>{block.text}</h3>
    case 'paragraph':
      return (
        <p>
          <Words text={block.text} />
        </p>
      )
    case 'list':
      return (
        <ul>
          {block.items.map((item) => (
            <li key={item}>
              <Words text={item} />
            </li>
          ))}
        </ul>
      )
  }
}

const Words = ({ text }: { text: string }) =>
  wordsOf(text).map((words, index) => {
    if (words.kind === 'bold') return <strong key={index}>{words.text}</strong>
    if (words.kind === 'italic') return <em key={index}>{words.text}</em>
    if (words.kind === 'link')
      return (
        <a key={index} href={words.href}>
          {words.text}
        </a>
      )
    return words.text
  })
