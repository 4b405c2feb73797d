/*
 * Supplies the content of the Kestani 29 press kit as one record: features, colours, downloadable
 * files and contact texts. The two slug functions at its end turn a colour or a file entry into a
 * short lowercase identifier.
 */
import type { PressKitRecord } from '../../site/press/PressKit'

/**
 * Folder of the downloads below. The QR code lies outside it and has its full path in its own
 * entry.
 */
const PRESS_FILES_PATH = '/kestani-press'

/**
 * Colours and files are identified by slugs made from `hex` and `name`, so changing either value
 * changes the slug too. The three pale colours carry isLight; the dark ones leave it out.
 */
export const KESTANI_PRESS_KIT: PressKitRecord = {
  testIdPrefix: 'pk',
  headings: { facts: 'Fact Sheet', palette: 'Brand Palette', assets: 'Brand Assets' },
  features: [
    ['Bidding ladder', 'Bids climb from 16 to 28, and the trump is sealed at the winning bid.'],
    ['Four-card trick clear', 'The rhythm of the table, kept: every animation is timed to the four-card trick.'],
    ['Partnership scoring', 'Two against two in fixed seats. Cards bring 28, the last trick 1: 29 in all.'],
    ['Bengali heritage chrome', 'Hind Siliguri letters, jade and brass, and the warmth of an evening among friends.'],
    ['Private tables', 'Coming: a table with friends by an invite code. Phones are held in landscape.'],
    ['Hidden-info safety', 'Nobody is shown an opponent’s hand or the closed trump before the rules reveal them.'],
  ],
  palette: [
    { name: 'Revoze Jade', hex: '#0C5D52', role: 'Felt · primary brand' },
    { name: 'Brass Gold', hex: '#D6A93F', role: 'Accents · titles · CTAs', isLight: true },
    { name: 'Champagne', hex: '#FFE6A1', role: 'Highlight · Bengali subtitles', isLight: true },
    { name: 'Deep Forest', hex: '#062B25', role: 'Page background · gradient base' },
    { name: 'Parchment', hex: '#F5EFE0', role: 'Body text · light surfaces', isLight: true },
    { name: 'Engraved Coal', hex: '#0A140F', role: 'Card surfaces · contrast' },
  ],
  assets: [
    {
      name: 'Wordmark · Kestani 29',
      sub: 'PNG · transparent · 512×',
      href: `${PRESS_FILES_PATH}/kestani-29-wordmark.png`,
      kind: 'image',
    },
    {
      name: 'Studio mark',
      sub: 'Orvelle Games · brass',
      href: `${PRESS_FILES_PATH}/orvelle-games-mark.png`,
      kind: 'image',
    },
    {
      name: 'Card-back motif',
      sub: 'SVG · jade pattern',
      href: `${PRESS_FILES_PATH}/kestani-29-card-back.svg`,
      kind: 'image',
    },
    {
      name: 'OG share card',
      sub: 'PNG · 1200×630',
      href: `${PRESS_FILES_PATH}/kestani-29-share-card.png`,
      kind: 'image',
    },
    {
      name: 'Landing preview · still',
      sub: 'JPEG · 1280×720',
      href: `${PRESS_FILES_PATH}/kestani-29-table.jpg`,
      kind: 'image',
    },
    { name: 'Get-the-app QR', sub: 'PNG · 264×264 · 1-bit', href: '/getapp-qr.png', kind: 'image' },
  ],
  slugs: {
    // Drops the first character, which must therefore be the #, and lowercases the rest: '#0C5D52'
    // becomes '0c5d52'. Two entries with the same colour would share a slug.
    swatch: ({ hex }) => hex.slice(1).toLowerCase(),
    // A whole run of other characters becomes one hyphen, so 'Wordmark · Kestani 29' gives
    // 'wordmark-kestani-29'. Names that differ only in case or punctuation give the same slug, and
    // a name that ends in punctuation would keep a hyphen at its end.
    asset: ({ name }) => name.replace(/[^a-z0-9]+/gi, '-').toLowerCase(),
  },
  contact: {
    lead: 'For press, coverage, partnerships, or anything we forgot to put here:',
    reply: 'Reply time: 1 business day during the closed-preview window.',
  },
}
