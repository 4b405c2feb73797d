/*
 * Builds the privacy policy of the application as plain data, from fixed wording and the few
 * values that the caller passes in. Each section becomes one page of the pager, and its blocks are
 * rendered in the order of the array. Inline marks stay in the strings until `parseInlineText`
 * splits them. The sharing paragraph comes from `WHO_SEES_WHAT`, which the standalone page uses
 * too, so an edit there changes both. The rest of the standalone `privacy.html` has its own
 * shorter wording and its own date, so a change of substance here has to be repeated there.
 */
import { DATA_DELETION_PAGE, SUPPORT_MAIL } from '../../shell/product/contacts'
import { productOrigin } from '../../shell/sharing/siteOrigin'
import { heading, type LegalDocument, list, type PolicyCopy, paragraph, subheading, WHO_SEES_WHAT } from './legalText'

/**
 * `closing` defaults to an empty array, so the spread at the end adds nothing when it is omitted;
 * otherwise its blocks follow the contact paragraph on the last page. The section with
 * `isAboutCookies` gets the settings button and is the target of `#cookies`, wherever it stands in
 * the array. The origin is read on each call, not when the module loads. The deletion address
 * stands between underscores to make it italic, and the pattern ends at the next underscore, so
 * the address itself must contain none: `_a_b_` would give an italic `a` followed by a plain `b_`.
 */
export const privacyPolicy = ({ name, closing = [] }: PolicyCopy): LegalDocument => ({
  title: 'Privacy Policy',
  date: '2026-12-30',
  testId: 'privacy-page',
  pagerTestId: 'privacy-pager',
  pagerLabel: 'Privacy',
  sections: [
    {
      testId: 'privacy-page-coverage',
      blocks: [
        heading('What this policy covers'),
        paragraph(
          `${name} is a virtual card game from Orvelle Games. Below it is “the app”, and “we” and “our” are its makers. This policy says what data the app collects, how that data is used, and what choices you have. We collect only what the game needs to run and to keep partnership matches fair.`,
        ),
      ],
    },
    {
      testId: 'privacy-page-data',
      blocks: [
        heading('Data we collect'),
        subheading('Account data'),
        list(
          'The display name that you choose. Until then, others see a guest name.',
          'How you are known to the game: a guest id, or your e-mail, phone, Google or Facebook sign-in.',
          'A profile photo, if you add one.',
          'Your language, your country if you name it, and the date on which the account was made.',
        ),
        subheading('Gameplay data'),
        list(
          'Match results, ratings, coins, XP and your level.',
          'On which days you play, and when you join or leave a table.',
          'Bids and tricks of your matches for replays, when those are enabled.',
          'Friend requests, club memberships and tournament entries.',
          'Which advertisements for a reward you were offered, and which you watched.',
        ),
        subheading('Technical data'),
        list(
          'Always: how long the app takes to start, lost connections and errors, with the page on which they happen, the kind of device and the version of the app. These reports name neither you nor your device, and are deleted after 90 days. Only if you agree to analytics, they contain an identifier of the device.',
          'If you allow notifications: the address at which your device receives them.',
          'If you leave a running match as a guest: an identifier of the device, for three days, because guests have to wait before their next match.',
        ),
      ],
    },
    {
      testId: 'privacy-page-cookies',
      isAboutCookies: true,
      blocks: [
        heading('Cookies'),
        paragraph(
          'What the app stores on your device. You can change your answer at any time, here and in the settings.',
        ),
        list(
          '**Strictly necessary**, always: your sign-in, your settings, the table to which you can return, and what you have played as a guest.',
          '**Analytics**, only if you agree: an identifier of the device, and cookies of the services that count visits and report crashes.',
          '**Marketing**, only if you agree: cookies of an advertising network.',
        ),
      ],
    },
    {
      testId: 'privacy-page-not-collected',
      blocks: [
        heading('What we do not collect'),
        list(
          'No payment data: the game is virtual play only and supports no gambling.',
          'No location.',
          'No recordings: your voice goes encrypted to the others at your table while you speak, and is neither recorded nor kept. Your camera and photos are opened only when you pick a profile photo. Contacts, calendar, text messages and health data are never read.',
          'No browsing history outside the app.',
          'No list of installed apps.',
        ),
      ],
    },
    {
      testId: 'privacy-page-uses',
      blocks: [
        heading('How we use the data'),
        list(
          'To run the game and keep matches fair.',
          'To keep your account: name, history and friends.',
          'To find the cause of crashes and slow pages.',
          'To improve the balance of the game and its computer players, from figures about all matches together.',
        ),
        heading('Sharing'),
        paragraph(
          `${WHO_SEES_WHAT} The service providers of the next section receive only what they need for their work.`,
        ),
      ],
    },
    {
      testId: 'privacy-page-providers',
      blocks: [
        heading('Service providers we use'),
        paragraph('Who helps to run the game, and what they receive:'),
        list(
          '**Hosted backend** — holds your profile, your sign-in record, your matches, friend requests and tournament entries. All traffic goes over HTTPS.',
          '**Advertising service** — in the phone app only: shows the videos that you choose to watch for a reward, and now and then an advertisement after a match. It may read the advertising identifier of the device to deliver and measure advertisements and to prevent fraud; you can reset it or opt out in the privacy settings of your device.',
          '**Consent platform of the advertising service** — asks whether advertisements may be personalised where the law requires it, for example in the European Economic Area and the United Kingdom. Without an answer, no advertisement is shown.',
          '**Push services** — only if you allow notifications: the messaging service of Google, or that of your browser or phone, delivers them to your device.',
          '**Connection servers for voice chat** — only once you switch on voice chat: a server, such as one of Google, tells your device its own network address. If two devices cannot reach each other, another server passes on their encrypted voices.',
          '**Crash reports and product analytics** — optional, and off until you agree to them. They leave out personal information, keep no replay of what you do, and respect the Do-Not-Track signal of your browser.',
        ),
      ],
    },
    {
      testId: 'privacy-page-rights',
      blocks: [
        heading('Your rights'),
        paragraph(
          `You may ask for a copy of your account data, or for its deletion, at any time. The page “Data Deletion Instructions” tells how: _${productOrigin()}${DATA_DELETION_PAGE}_`,
        ),
        paragraph('Where the law requires it, children use the app only under the supervision of a parent.'),
        heading('Contact'),
        paragraph(`Write to **${SUPPORT_MAIL}** with questions about privacy and requests about your data.`),
        ...closing,
      ],
    },
  ],
})
