/*
 * Builds the no-gambling policy as plain data: three sections, each of which becomes a page in
 * `LegalPager`. Most of the wording is fixed, and the caller supplies only the name and the
 * paragraphs about the origin. Marks such as `**` stay in the strings until the text is rendered.
 */
import { heading, type LegalBlock, type LegalDocument, list, paragraph } from './legalText'

/**
 * The parts of the text that the caller must supply. Unlike `closing` in `PolicyCopy`,
 * `originParagraphs` is required.
 */
type NoGamblingCopy = {
  readonly name: string
  /** Paragraphs about the game's origin, and why it must stay free of gambling. */
  readonly originParagraphs: readonly LegalBlock[]
}

/**
 * The name lands inside text that is parsed for inline marks, so a name with two underscores would
 * turn partly italic. The origin paragraphs are placed directly below "Why this matters" and above
 * the next heading, so they should not bring a heading for that topic. An empty array would leave
 * the heading without text.
 */
export const noGamblingPolicy = ({ name, originParagraphs }: NoGamblingCopy): LegalDocument => ({
  title: 'No-Gambling Policy',
  date: '2026-05-04',
  testId: 'no-gambling-page',
  pagerTestId: 'no-gambling-pager',
  pagerLabel: 'No Gambling',
  sections: [
    {
      testId: 'no-gambling-page-position',
      blocks: [
        heading('Our position'),
        paragraph(
          `${name} is a **virtual card-game** application. It does not offer, enable or promote gambling for real money in any form. This policy binds its developer, Orvelle Games, every feature and every future update.`,
        ),
      ],
    },
    {
      testId: 'no-gambling-page-meaning',
      blocks: [
        heading('What this means'),
        list(
          '**No real money in.** There are no deposits, wagers or bets.',
          '**No real money out.** Nothing can be cashed out, or exchanged for anything of monetary value.',
          '**No bridging to gambling.** There are no links to casinos or betting platforms, no advertising for them, and no integration with them.',
          '**In-game items only.** Items, coins, card backs, table styles, profile frames and titles cannot be traded, have no cash value and give no advantage in play.',
        ),
      ],
    },
    {
      testId: 'no-gambling-page-rationale',
      blocks: [
        heading('Why this matters'),
        ...originParagraphs,
        heading('Reporting concerns'),
        paragraph('If you see anything that breaks this policy, tell us through Support in the app.'),
        heading('Compliance scope'),
        paragraph(
          'This policy is meant to meet the rules of the major app stores against gambling for real money, and consumer-protection law. It is not legal advice.',
        ),
      ],
    },
  ],
})
