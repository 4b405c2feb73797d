// The build creates these HTML documents in Node, so this module must not use browser APIs.
import { heading, type LegalBlock, list, paragraph, parseInlineText, WHO_SEES_WHAT } from './legalText.ts'

/**
 * One page before it is rendered. Unlike a `LegalDocument`, it has a flat list of blocks, because
 * the whole text stands on a single scrolling page.
 */
type StandaloneDocument = {
  /**
   * Becomes the first half of the pair that `standaloneDocuments` returns.
   */
  readonly file: string
  /**
   * Text of the browser tab. It can differ from `title`, the heading on the page: the 404 page has
   * `Not here · Velmora 304` here and `This file is not here` there.
   */
  readonly pageTitle: string
  /**
   * Goes into an attribute in double quotes, and is inserted unchanged, so it must not contain
   * such a quote.
   */
  readonly description: string
  readonly title: string
  /**
   * Without a date, as on the 404 page, the line "Last updated" is left out.
   */
  readonly date?: string
  /**
   * Set on the main element. The privacy page has the same id here as in the application.
   */
  readonly testId: string
  /**
   * Rendered in this order. The texts may contain the same inline marks as in the application.
   */
  readonly blocks: readonly LegalBlock[]
  /**
   * Links of the footer, from left to right. A page does not list itself, so a new page has to be
   * added to the links of the others by hand.
   */
  readonly links: readonly (readonly [label: string, href: string])[]
}

/**
 * `as const` keeps each pair a tuple of two. Without it, the type would be an array of strings of
 * any length, which does not fit `links`.
 */
const HOME_LINK = ['Home', '/'] as const
const PRIVACY_LINK = ['Privacy', '/privacy'] as const
const TERMS_LINK = ['Terms', '/terms'] as const
const NO_GAMBLING_LINK = ['No-Gambling', '/no-gambling'] as const
/**
 * The pair for the footer. `DELETION_LINK` holds the same path for use within a sentence, so
 * change both together.
 */
const DATA_DELETION = ['Data Deletion', '/data-deletion'] as const
/**
 * Written in inline markup, so it works only in texts that pass through `renderText`.
 */
const DELETION_LINK = '[Data Deletion Instructions](/data-deletion)'

/**
 * The support address is a parameter, so the caller in the build decides which one is printed. It
 * is placed in link markup twice, as the label and after `mailto:`, where a `]` or `)` would end
 * the link early. For the same reason, and because nothing encodes it later, the subject of the
 * deletion mail is already percent-encoded. The cookie link leads to the application, where
 * `LegalPager` reads the fragment `#cookies`.
 */
const documentsFor = (mail: string): readonly StandaloneDocument[] => [
  {
    file: 'privacy.html',
    pageTitle: 'Velmora 304 Privacy Policy',
    description: 'What data Velmora 304 collects, how it is used, and your choices.',
    title: 'Privacy Policy',
    date: '2026-12-30',
    testId: 'privacy-page',
    blocks: [
      paragraph(
        'Velmora 304 is a virtual card game. We collect only the data that the game needs to run and to keep matches fair.',
      ),
      heading('Data we collect'),
      list(
        '**Account data:** your display name, how you sign in, a profile photo if you add one, your language, and the date on which the account was made.',
        '**Gameplay data:** match results, ratings, coins, XP and level, the days on which you play, joining and leaving tables, friend requests, club memberships, tournament entries, and advertisements that you were offered or watched for a reward.',
        '**Technical data:** always how long the app takes to start, lost connections and errors, with the kind of device and the version of the app, for 90 days; the address of the device for notifications, if you allow them; and for three days an identifier of the device if you leave a running match as a guest.',
      ),
      heading('Cookies'),
      paragraph(
        'The app stores your sign-in, your settings and what you have played as a guest on your device. Cookies for analytics and marketing are used only if you agree. You can change your answer in the [cookie settings](/legal/privacy#cookies).',
      ),
      heading('What we do not collect'),
      list(
        'No payment data: the game is virtual play only and supports no gambling.',
        'No location.',
        'No recordings: voice goes encrypted to the others at your table and is neither recorded nor kept. Your camera and photos are opened only when you pick a profile photo. Contacts, calendar, text messages and health data are never read.',
        'No browsing history outside the app.',
        'No list of installed apps.',
      ),
      heading('How we use data'),
      list('To run the game fairly.', 'To keep your account.', 'To find the cause of crashes and improve quality.'),
      heading('Sharing'),
      paragraph(WHO_SEES_WHAT),
      heading('Service providers we use'),
      paragraph(
        'A hosted backend keeps accounts and matches. In the phone app an advertising service shows advertisements, after you were asked where the law requires it. If you allow notifications, the messaging service of Google, or that of your browser or phone, delivers them. Voice chat needs servers, such as one of Google, through which the devices find each other. Crash reports and product analytics are off until you agree to them.',
      ),
      heading('Your rights'),
      paragraph(`You may ask for a copy of your data or for its deletion at any time: see the ${DELETION_LINK}.`),
      heading('Contact'),
      paragraph(`Write to [${mail}](mailto:${mail}).`),
    ],
    links: [HOME_LINK, TERMS_LINK, NO_GAMBLING_LINK, DATA_DELETION],
  },
  {
    file: 'terms.html',
    pageTitle: 'Velmora 304 Terms of Service',
    description: 'The rules of using Velmora 304.',
    title: 'Terms of Service',
    date: '2026-05-15',
    testId: 'terms-page',
    blocks: [
      heading('Acceptance'),
      paragraph('By installing or using Velmora 304 you accept these terms. If you do not accept them, do not use it.'),
      heading('Virtual play only'),
      paragraph('There are no wagers for real money, no payouts, and nothing to buy that gives an advantage in play.'),
      heading('Your account'),
      list(
        'You answer for what is done with your account.',
        'Display names must not offend, nor pretend to be somebody else.',
        'Cheating, exploiting defects and using unauthorised clients are prohibited.',
      ),
      heading('Conduct'),
      list(
        'Be respectful in chat and at the table.',
        'Do not harass or threaten other players, nor ask them for personal information.',
        'Do not promote paid services of others in the game.',
      ),
      heading('Service availability'),
      paragraph('The service is provided as it is. Features may be paused or changed.'),
      heading('Intellectual property'),
      paragraph('The name, art, sounds and code of the game belong to its developer.'),
      heading('Termination'),
      paragraph(
        `Accounts that break these terms may be suspended or closed. You may have your account deleted at any time: see the ${DELETION_LINK}.`,
      ),
      heading('Changes'),
      paragraph('These terms may change. Changes that matter are announced in the app before they take effect.'),
      heading('Contact'),
      paragraph(`Write to [${mail}](mailto:${mail}).`),
    ],
    links: [HOME_LINK, PRIVACY_LINK, NO_GAMBLING_LINK, DATA_DELETION],
  },
  {
    file: 'data-deletion.html',
    pageTitle: 'Velmora 304 Data Deletion Instructions',
    description: 'How to have your Velmora 304 account and its data deleted.',
    title: 'Data Deletion Instructions',
    date: '2026-12-29',
    testId: 'data-deletion-page',
    blocks: [
      heading('Delete your account'),
      list(
        `Write to [${mail}](mailto:${mail}?subject=Velmora%20304%20Data%20Deletion%20Request) from the e-mail address of your account, or name the phone number with which you sign in.`,
        'We answer, make sure that the account is yours, and then delete it.',
      ),
      heading('What is deleted'),
      paragraph(
        'Your profile with its name and photo, your sign-in, wallet, friends, tournament entries and match history, and everything else that is stored with your account.',
      ),
      heading('What stays'),
      list(
        'Matches with other players stay in their history, without your name.',
        'Reports about errors and loading times are not connected with accounts, so we cannot find yours. Each one is deleted after 90 days.',
        'Figures about all matches together name nobody.',
        'What the game has stored on your devices: clear the data of this site in your browser, or remove the app.',
      ),
      heading('Played as a guest?'),
      paragraph(
        'What a guest has played lies on the device only. Clear the data of this site in your browser, or remove the app. If you have left a running match with friends, we know an identifier of the device for three days, because guests have to wait before their next match.',
      ),
    ],
    links: [HOME_LINK, PRIVACY_LINK, TERMS_LINK, NO_GAMBLING_LINK],
  },
  {
    // Servers for static files respond to unknown URLs with the file of this name.
    file: '404.html',
    pageTitle: 'Not here · Velmora 304',
    description: 'This file is not here.',
    title: 'This file is not here',
    testId: 'missing-file-page',
    blocks: [
      paragraph(
        '**Looking for the Android app?** It is in its closed test and cannot be downloaded from this site yet. The same game plays in your browser, with nothing to install.',
      ),
      paragraph('[Play Velmora 304 now](/signin)'),
    ],
    links: [HOME_LINK, ['Support', '/support']],
  },
]

/**
 * Embedded in each page, so the pages need no other style sheet and look right even if the
 * application is not available. Tags are styled directly, and `date` is the only class. There is
 * no rule for h3: a document that starts to use `subheading` would get the browser's default look.
 */
const STYLE_SHEET = `
:root{color-scheme:dark}body{margin:0;padding:24px 16px;background:#07130f;color:#f6efdc;font:16px/1.6 system-ui,sans-serif}
main{max-width:720px;margin:0 auto;padding:24px clamp(18px,5vw,40px) 28px;border:1px solid #5f4a1c;border-radius:18px;background:#0d211a;box-sizing:border-box}
small{color:#d9b765;letter-spacing:.14em;text-transform:uppercase}h1{margin:4px 0;color:#f1d27a;font-size:30px;line-height:1.2}
h2{margin:28px 0 6px;color:#f1d27a;font-size:19px}p{margin:8px 0}ul{margin:8px 0;padding-left:22px}a{color:#f1d27a}.date{color:#a39a82}
footer{margin-top:32px;padding-top:14px;border-top:1px solid #5f4a1c}`

/**
 * The ampersand must be replaced first. If it came last, `<` would become `&lt;` and then
 * `&amp;lt;`, and the reader would see the code instead of the character. Double quotes are
 * replaced because the result is also used inside `href="..."`.
 */
const escapeHtml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('"', '&quot;')

/**
 * Covers the kinds that only need a tag around their text. `plain` and `link` are missing on
 * purpose: `renderText` returns for both before it looks up a tag.
 */
const INLINE_TAGS = { bold: 'strong', italic: 'em', bengali: 'span' } as const

/**
 * Counterpart of `RichText` in `LegalPager`, with strings instead of elements. Each part is
 * escaped before its tag is added, because escaping the finished string would also destroy the
 * tags. For example, `**A & B** now` becomes a strong element with `A &amp; B`, followed by the
 * plain text ` now`.
 */
const renderText = (text: string) =>
  parseInlineText(text)
    .map((inlineText) => {
      // The label and the address are escaped separately, so an `&` between two parameters of an
      // address is valid in the attribute.
      if (inlineText.kind === 'link')
        return `<a href="${escapeHtml(inlineText.href)}">${escapeHtml(inlineText.text)}</a>`
      // This return also narrows the type: after it, `kind` can only be a key of `INLINE_TAGS`.
      if (inlineText.kind === 'plain') return escapeHtml(inlineText.text)
      // Both tags come from the same lookup, so the opening and the closing one match.
      return `<${INLINE_TAGS[inlineText.kind]}>${escapeHtml(inlineText.text)}</${INLINE_TAGS[inlineText.kind]}>`
    })
    .join('')

/**
 * Counterpart of `PolicyBlock` for pages without React. Both handle the same kinds of blocks, so
 * extend them together.
 */
function renderBlock(block: LegalBlock): string {
  // Lists come first because they have `items` and no `text`. After this line, TypeScript knows
  // that `block.text` exists. An empty list gives an empty ul element.
  if (block.kind === 'list') return `<ul>${block.items.map((item) => `<li>${renderText(item)}</li>`).join('')}</ul>`
  // Headings start at h2, because the title of the page is the only h1. `heading('Contact')`
  // therefore becomes an h2 with the text `Contact`.
  const tag = { heading: 'h2', subheading: 'h3', paragraph: 'p' }[block.kind]
  return `<${tag}>${renderText(block.text)}</${tag}>`
}

/**
 * Fills the frame that all pages share. Only the blocks pass through `escapeHtml`; title,
 * description, date and links are inserted unchanged and must already be valid HTML. The doctype
 * directly follows the backtick, so it is the very first thing in the file. The icon and the
 * footer links start with `/`, which matters for the 404 page: it can be served for an address
 * such as `/a/b`, where relative paths would lead to the wrong folder. The robots entry asks
 * search engines to follow the links but not to list the page.
 */
const renderDocument = (page: StandaloneDocument) => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${page.pageTitle}</title>
<meta name="description" content="${page.description}">
<meta name="robots" content="noindex,follow">
<link rel="icon" href="/icons/icon-192.png">
<style>${STYLE_SHEET}</style>
</head>
<body>
<main data-testid="${page.testId}">
<small>Velmora 304</small>
<h1>${page.title}</h1>
${page.date ? `<p class="date">Last updated: ${page.date}</p>` : ''}
${page.blocks.map(renderBlock).join('\n')}
<footer>${page.links.map(([label, href]) => `<a href="${href}">${label}</a>`).join(' · ')}</footer>
</main>
</body>
</html>
`

/**
 * Returns pages that work without the application, for app stores, search engines and unknown URLs. Each page is a pair
 * of file name and content.
 */
export const standaloneDocuments = (supportMail: string): (readonly [file: string, html: string])[] =>
  documentsFor(supportMail).map((page) => [page.file, renderDocument(page)])
