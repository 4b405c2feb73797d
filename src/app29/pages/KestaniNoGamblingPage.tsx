/*
 * Shows the no-gambling policy inside the Kestani frame. The shared policy function receives the
 * name and the paragraphs on the game's origin from here, so the remaining wording is changed
 * there and affects its other callers too.
 */
import { KestaniHubFrame } from '../../game29/frame/KestaniHubFrame'
import { LegalPager } from '../../site/legal/LegalPager'
import { bengali, paragraph } from '../../site/legal/legalText'
import { noGamblingPolicy } from '../../site/legal/noGamblingPolicy'

const COPY = {
  name: 'Kestani 29 (কেস্তানি ২৯)',
  originParagraphs: [
    paragraph(
      'The partnership game of the hidden _Kestani_ belongs to Bengali families and circles of friends in West Bengal, in Bangladesh and all over the world. We want it to stay fun, social and safe, above all for the young players who are learning it.',
    ),
    bengali('চার বন্ধু · দুই দল · এক লুকোনো কেস্তানি · ২৯ পয়েন্টের লড়াই।'),
  ],
}

export const KestaniNoGamblingPage = () => (
  <KestaniHubFrame page="noGambling">
    <LegalPager policy={noGamblingPolicy(COPY)} />
  </KestaniHubFrame>
)
