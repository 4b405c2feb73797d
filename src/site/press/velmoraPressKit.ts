/*
 * Holds the press content of Velmora 304 as constants: a list of facts, and a record of features,
 * colours, files and contact lines. Both are evaluated once, when the module loads, and the press
 * page hands them to PressKit. The tournament text is the one part chosen by a condition; the slug
 * functions turn colours and files into the ends of test ids.
 */
import { areCupsOver } from '../../economy/catalogues/cupSeason'
import type { PressKitRecord } from './PressKit'

/**
 * The rows are shown in this order. The values are plain strings, so a row that needs a link is
 * added by the page after these.
 */
export const PRESS_FACTS: readonly (readonly [label: string, value: string])[] = [
  ['Title', 'Velmora 304'],
  ['Studio', 'Orvelle Games (independent)'],
  ['Genre', 'Trick-taking card game · trump · partnership'],
  ['Platforms', 'Web (browser, all modern) · Android (closed test) · iOS (planned)'],
  ['Players', '4 in partnership, 2v2 · solo with bots · private table with friends'],
  ['Gambling', 'None: virtual coins only, no real-money play'],
  ['Status', 'Public preview (2026-05-23) → Open beta → 1.0 launch'],
  ['Price', 'Free-to-play · cosmetics for coins won at the table · nothing sold for money today'],
  ['Language', 'English · Tamil / Sinhala / Hindi (planned)'],
]

/**
 * The call of areCupsOver() runs while this object is built, so the choice between the two
 * tournament texts is made at module load and stays until the page is loaded again. The swatches
 * flagged isLight get dark text: Parchment has the flag, while Soot Black goes without it and gets
 * white text.
 */
export const VELMORA_PRESS_KIT: PressKitRecord = {
  testIdPrefix: 'press',
  headings: { facts: 'Fact sheet', palette: 'Brand palette', assets: 'Assets' },
  features: [
    ['Bidding ladder', 'Four players raise each other; the winner of the auction seals the trump.'],
    [
      'Four-card trick clear',
      'The rhythm of the kitchen table, kept: every animation is timed to the four-card trick.',
    ],
    ['Partnership scoring', 'Two against two in fixed seats, with running totals up to 304.'],
    [
      'Tournaments',
      areCupsOver()
        ? 'The cups of this season are over. They had an open round, a bracket of up to 64 pairs and a final table.'
        : 'Cups for pairs on set dates: an open round, a bracket of up to 64 pairs, a final table.',
    ],
    ['Daily Reward Wheel', 'One free spin per UTC day for every account, and every slot gives something.'],
    ['Private tables', 'Friends join by an invite code; phones are held in landscape.'],
    ['Voice chat', 'Between the seats of a private table, from browser to browser, off by default.'],
  ],
  palette: [
    { name: 'Royal Gold', hex: '#F1D27A', role: 'Accents · CTAs · titles', isLight: true },
    { name: 'Aged Brass', hex: '#C9962F', role: 'Mid-tone gradient stops' },
    { name: 'Felt Emerald', hex: '#1F5D3A', role: 'Backgrounds · table felt' },
    { name: 'Deep Forest', hex: '#051209', role: 'Page background · primary' },
    { name: 'Parchment', hex: '#F5EFE0', role: 'Body text · light surfaces', isLight: true },
    { name: 'Soot Black', hex: '#0A0F08', role: 'Cards · contrast surfaces' },
  ],
  assets: [
    { name: 'Logo · Royal wordmark', sub: 'PNG · transparent · 512×', href: '/favicon.png', kind: 'image' },
    { name: 'Card-back motif', sub: 'SVG · brand pattern', href: '/card-back.svg', kind: 'image' },
    { name: 'OG share card', sub: 'PNG · 1200×630', href: '/og-card.png', kind: 'image' },
    { name: 'Landing preview · still', sub: 'JPEG · 1280×720', href: '/landing-preview-poster.jpg', kind: 'image' },
    { name: 'Landing preview · clip', sub: 'MP4 · ~10 s · muted loop', href: '/landing-preview.mp4', kind: 'video' },
    { name: 'Get-the-app QR', sub: 'PNG · 264×264 · 1-bit', href: '/getapp-qr.png', kind: 'image' },
  ],
  slugs: {
    // Drops the leading '#': '#F1D27A' gives 'F1D27A', and with the prefix the test id is built
    // from 'press-swatch-F1D27A'.
    swatch: ({ hex }) => hex.slice(1),
    // Each run of characters other than letters and digits becomes one hyphen, then a hyphen at
    // either end is cut: '/og-card.png' turns into '-og-card-png' and then 'og-card-png'. The
    // extension is part of the result, so converting a file to another format changes its test id.
    asset: ({ href }) => href.replace(/[^a-z0-9]+/gi, '-').replace(/^-|-$/g, ''),
  },
  contact: {
    lead: 'For press, coverage and partnerships, or anything that this page forgot, write to',
    reply: 'Reply time: 1 business day during the preview window.',
  },
}
