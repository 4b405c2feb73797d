/*
 * Builds the terms of service as plain data: a title, a date, test ids and four sections made of
 * headings, paragraphs and lists in reading order. Nothing is rendered here; the texts go through
 * the helpers of legalText, and a page component hands the finished document to the legal page.
 * The product name and the closing blocks come from the caller, while the rest of the wording is
 * fixed.
 */
import { heading, type LegalDocument, list, type PolicyCopy, paragraph } from './legalText'

/**
 * The name is used in the acceptance sentence only, so { name: 'Velmora 304' } gives "By
 * installing or using Velmora 304 you accept these terms."; later texts speak of "the game" or
 * "the service". The closing blocks are spread after the paragraph on changes, so they end the
 * last section and the document; the default empty array adds nothing there. The date is a fixed
 * string that does not follow the wording by itself.
 */
export const termsOfService = ({ name, closing = [] }: PolicyCopy): LegalDocument => ({
  title: 'Terms of Service',
  date: '2026-05-15',
  testId: 'terms-page',
  pagerTestId: 'terms-pager',
  pagerLabel: 'Terms',
  sections: [
    {
      testId: 'terms-page-acceptance',
      blocks: [
        heading('Acceptance'),
        paragraph(`By installing or using ${name} you accept these terms. If you do not accept them, do not use it.`),
        heading('Virtual play only'),
        paragraph(
          'There are no wagers for real money, no payouts, and nothing to buy that gives an advantage in play. Items in the game change how things look and who you are at the table; they have no cash value.',
        ),
      ],
    },
    {
      testId: 'terms-page-account',
      blocks: [
        heading('Your account'),
        list(
          'You answer for what is done with your account.',
          'Display names must not offend, nor pretend to be somebody else.',
          'Cheating, exploiting defects and using unauthorised clients are prohibited and may lead to suspension.',
        ),
        heading('Conduct'),
        list(
          'Be respectful in chat and at the table.',
          'Do not harass or threaten other players, nor ask them for personal information.',
          'Do not promote gambling for real money, or paid services of others, in the game.',
        ),
      ],
    },
    {
      testId: 'terms-page-service',
      blocks: [
        heading('Service availability'),
        paragraph(
          'The service is provided as it is. Features may be paused or changed for maintenance or against abuse, and we cannot promise access without interruption.',
        ),
        heading('Intellectual property'),
        paragraph(
          'The name, art, sounds and code of the game belong to its developer, Orvelle Games. Do not redistribute or reverse-engineer them beyond what the law permits.',
        ),
        heading('Limitation of liability'),
        paragraph('As far as the law permits, we are not liable for indirect or incidental damages.'),
      ],
    },
    {
      testId: 'terms-page-termination',
      blocks: [
        heading('Termination'),
        paragraph(
          'Accounts that break these terms may be suspended or closed. You may have your account deleted at any time.',
        ),
        heading('Changes'),
        paragraph('These terms may change. Changes that matter are announced in the app before they take effect.'),
        ...closing,
      ],
    },
  ],
})
