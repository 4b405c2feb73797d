/**
 * Creates the pictures that messengers show beside a link to the game. src/app/linkPreviews.ts assigns them to pages.
 *   node --import tsx scripts/assets/sharePictures.tsx
 */
import { Window } from 'happy-dom'
import type { ReactElement, ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { installCardFaceDefs } from '../../src/cardart/faces/cardFaceDefs'
import { AiPortrait } from '../../src/cardart/portraits/AiPortrait'
import { referencedDefs } from '../../src/cardart/svgDefs'
import { REFERRAL_COINS } from '../../src/economy/catalogues/prices'
import { formatCount } from '../../src/shell/texts/numberTexts'
import { Shamsa } from '../../src/zoze/brand/Shamsa'
import { fathersDay } from './events/fathersDay'
import { grandOpening } from './events/grandOpening'
import { posonHeritage } from './events/posonHeritage'
import { Alpona } from './kestani/Alpona'
import { ShareCard } from './kestani/pressArt'
import { CountedCards } from './lobby/CountedCards'
import { FeltStar } from './lobby/FeltStar'
import { LearnArt } from './lobby/LearnArt'
import { PrivateTableArt } from './lobby/PrivateTableArt'
import { QuickPlayArt } from './lobby/QuickPlayArt'
import { TournamentArt } from './lobby/TournamentArt'
import { makePictures } from './makePictures'
import { shareCard } from './shareCard'
import { ZOZE_COLOURS } from './zozeColours'

/**
 * Used for the `svg`, its `viewBox`, the background and the browser's viewport alike, so one
 * drawing unit is one pixel of the saved picture.
 */
const SIZE = { width: 1200, height: 630 }
/** Centre of the text, which stands to the right of the drawing. */
const TEXT_X = 880

/**
 * Colours run from the centre of the background to its edge. Their offsets are `index / 2`, that
 * is 0, 0.5 and 1, so each game needs exactly three, and they must differ because they are also
 * React keys.
 */
const GAMES = {
  velmora304: { name: 'VELMORA 304', colours: ['#1d6f4d', '#0d4230', '#041910'] },
  kestani29: { name: 'KESTANI 29', colours: ['#7a3a16', '#3a1a0b', '#140804'] },
  zoze: { name: 'ORVELLE GAMES', colours: ['#842e34', '#3a121b', '#12070d'] },
} as const

type SharePictureProps = {
  game?: keyof typeof GAMES
  /**
   * One entry per line, since SVG text does not wrap. The lines must differ, as they serve as
   * React keys.
   */
  title: readonly string[]
  note: string
  /**
   * Painted over the background and under the text, in pixels of the whole picture. Drawings in
   * here may use the `share-gold` gradient, which is defined in the same `svg`.
   */
  children: ReactNode
}

/** A drawing on the colours of a game, and beside it a title with a short text. */
function SharePicture({ game = 'velmora304', title, note, children }: SharePictureProps) {
  const { name, colours } = GAMES[game]
  const titleSize = title.length > 1 ? 70 : 84
  const lineHeight = titleSize * 1.14
  // Spreads the baselines evenly around y = 330. One line stays at 330; two lines of size 70 are
  // 79.8 apart and lie at 290.1 and 369.9.
  const firstLineY = 330 - ((title.length - 1) * lineHeight) / 2
  // Baseline of the last line. The ornament and the note are placed from here, so they move down
  // with a longer title: the note is at 428 below one line and at 467.9 below two.
  const endY = firstLineY + (title.length - 1) * lineHeight
  return (
    <svg xmlns="http://www.w3.org/2000/svg" {...SIZE} viewBox={`0 0 ${SIZE.width} ${SIZE.height}`}>
      <defs>
        <radialGradient id="share-ground" cx=".4" cy=".42" r=".78">
          {colours.map((colour, index) => (
            <stop key={colour} offset={index / 2} stopColor={colour} />
          ))}
        </radialGradient>
        <linearGradient id="share-gold" x2="0" y2="1">
          <stop stopColor="#fff3c9" />
          <stop offset="1" stopColor="#e9bc58" />
        </linearGradient>
      </defs>
      <rect {...SIZE} fill="url(#share-ground)" />
      {children}
      <g fontFamily="Cinzel" textAnchor="middle">
        <text
          x={TEXT_X + 4}
          y={firstLineY - titleSize - 12}
          fontWeight={600}
          fontSize={25}
          letterSpacing={8}
          fill="#e5bd5c"
        >
          {name}
        </text>
        {title.map((line, index) => (
          <text
            key={line}
            x={TEXT_X}
            y={firstLineY + index * lineHeight}
            fontWeight={900}
            fontSize={titleSize}
            letterSpacing={2}
            fill="url(#share-gold)"
          >
            {line}
          </text>
        ))}
        <path d={`M${TEXT_X - 150} ${endY + 46}h130m40 0h130`} stroke="#c9962f" strokeWidth={2} />
        <path d={`m${TEXT_X} ${endY + 38} 8 8-8 8-8-8Z`} fill="#f1d27a" />
        <text x={TEXT_X} y={endY + 98} fontWeight={600} fontSize={28} letterSpacing={1} fill="#f6efdc">
          {note}
        </text>
      </g>
    </svg>
  )
}

/** Places a drawing that was made for a tile of the lobby. */
const TileArt = ({ children }: { children: ReactNode }) => (
  <g transform="translate(18 142) scale(1.86)">
    <FeltStar />
    {children}
  </g>
)

/**
 * Shared by the coin and the note of the invitation, so both show the same amount.
 */
const REWARD = formatCount(REFERRAL_COINS)

/** A gold coin with the reward for an invitation. */
const RewardCoin = () => (
  <g transform="translate(262 150)" textAnchor="middle" fontFamily="Cinzel" fontWeight={900}>
    <circle r={39} cy={3} opacity={0.45} />
    <circle r={38} fill="url(#share-gold)" stroke="#7d5512" strokeWidth={1.5} />
    <circle r={33} fill="none" stroke="#9a6d1c" strokeWidth={1} />
    <text y={5} fontSize={17} fill="#4a2f06">
      +{REWARD}
    </text>
  </g>
)

/**
 * Listed from back to front: the small outer portraits come first, and the largest one, in the
 * middle, covers its neighbours. Positions are in the units of `TileArt`, which enlarges them 1.86
 * times, so a size of 118 becomes about 219 pixels.
 */
const MEMBERS = [
  { name: 'Mira', team: 'A', x: 62, y: 92, size: 88 },
  { name: 'Pavi', team: 'B', x: 258, y: 92, size: 88 },
  { name: 'Sabe', team: 'B', x: 110, y: 122, size: 100 },
  { name: 'Quin', team: 'A', x: 210, y: 122, size: 100 },
  { name: 'Ravi', team: 'A', x: 160, y: 76, size: 118 },
] as const

/**
 * `x` and `y` are centres, so half the size is subtracted for the corner of the nested `svg`: the
 * portrait of size 118 at (160, 76) starts at (101, 17).
 */
const ClubArt = () =>
  MEMBERS.map(({ name, team, x, y, size }) => (
    <g key={name}>
      <circle cx={x} cy={y + 3} r={size / 2 + 2} opacity={0.4} />
      <svg x={x - size / 2} y={y - size / 2} width={size} height={size} aria-hidden="true">
        <AiPortrait name={name} team={team} />
      </svg>
    </g>
  ))

/**
 * Centres in pixels of the whole picture, before `FestivalArt` adds 24 to each `x`. Later cards
 * lie on top of earlier ones. `x` is also the React key, so two cards cannot share it.
 */
const POSTCARDS = [
  { drawing: fathersDay, x: 214, y: 196, turn: -9 },
  { drawing: grandOpening, x: 392, y: 270, turn: 7 },
  { drawing: posonHeritage, x: 268, y: 424, turn: -3 },
]

/**
 * The transform works from right to left: the middle of the 1280 by 720 drawing, (640, 360), moves
 * to the origin, so scaling and turning happen around it before the card goes to its place. At .29
 * the drawing is about 371 by 209 pixels. The frame is 26 units wider on each side, before
 * scaling.
 */
const FestivalArt = () =>
  POSTCARDS.map(({ drawing, x, y, turn }) => (
    <g key={x} transform={`translate(${x + 24} ${y}) rotate(${turn}) scale(.29) translate(-640 -360)`}>
      <rect x={-26} y={-10} width={1332} height={792} rx={30} opacity={0.4} />
      <rect x={-26} y={-26} width={1332} height={772} rx={30} fill="#f5e7c0" />
      {/* biome-ignore lint/security/noDangerouslySetInnerHtml: the drawings are text, and part of this folder */}
      <svg width={1280} height={720} viewBox="0 0 1280 720" dangerouslySetInnerHTML={{ __html: drawing }} />
    </g>
  ))

/**
 * Draws the same ornament twice around one centre, first large and faint, then smaller behind the
 * coin. The coin's fill is `share-gold`, so this has to stand inside a `SharePicture`.
 */
const ZozeArt = () => (
  <g style={ZOZE_COLOURS}>
    <g transform="translate(310 315) scale(2.4)" opacity={0.16}>
      <Shamsa />
    </g>
    <g transform="translate(310 315) scale(1.22)">
      <Shamsa />
      <circle r={72} cy={3} opacity={0.4} />
      <circle r={70} fill="url(#share-gold)" stroke="#7d5512" strokeWidth={1.5} />
      <text y={27} fontSize={78} fontFamily="Cinzel" fontWeight={900} textAnchor="middle" fill="#2d0c14">
        S
      </text>
    </g>
  </g>
)

/**
 * Same cards and positions as in `LearnArt`, but with the points of the other game: 3 for the jack
 * instead of 30. The jack comes last so that it lies over its neighbours.
 */
const KESTANI_CARDS = [
  { rank: '9', suit: 'S', points: 2, x: 78, y: 92, turn: -11, width: 84 },
  { rank: 'A', suit: 'D', points: 1, x: 242, y: 92, turn: 11, width: 84 },
  { rank: 'J', suit: 'H', points: 3, x: 160, y: 82, turn: 0, width: 98 },
] as const

/**
 * Each key becomes a file name, for example `public/share/cups.jpg`, so renaming a key changes the
 * picture's path. These are only elements; their components run in `renderToStaticMarkup` below,
 * when `document` exists. `kestani-rules` repeats the transform of `TileArt` because that
 * component would add the felt star.
 */
const PICTURES: Record<string, ReactElement> = {
  invitation: (
    <SharePicture title={['Play 304', 'with me']} note={`${REWARD} coins for each of us`}>
      <TileArt>
        <QuickPlayArt />
        <RewardCoin />
      </TileArt>
    </SharePicture>
  ),
  table: (
    <SharePicture title={['Your seat', 'is free']} note="Friends wait at a private table">
      <TileArt>
        <PrivateTableArt />
      </TileArt>
    </SharePicture>
  ),
  cups: (
    <SharePicture title={['Cups']} note="Two partners, one trophy">
      <TileArt>
        <TournamentArt />
      </TileArt>
    </SharePicture>
  ),
  festivals: (
    <SharePicture title={['Festivals']} note="Special days at the card table">
      <FestivalArt />
    </SharePicture>
  ),
  rules: (
    <SharePicture title={['How to', 'play 304']} note="Bids, trump and card points">
      <TileArt>
        <LearnArt />
      </TileArt>
    </SharePicture>
  ),
  clubs: (
    <SharePicture title={['Clubs']} note="Your own circle of players">
      <TileArt>
        <ClubArt />
      </TileArt>
    </SharePicture>
  ),
  'kestani-rules': (
    <SharePicture game="kestani29" title={['How to', 'play 29']} note="Where the Jacks rule">
      <g color="#f3dcae" opacity={0.1} transform="translate(300 330) scale(2.1)">
        <Alpona />
      </g>
      <g transform="translate(18 142) scale(1.86)">
        <CountedCards cards={KESTANI_CARDS} ground="#6d1f12" />
      </g>
    </SharePicture>
  ),
  zoze: (
    <SharePicture game="zoze" title={['Sarvel']} note="Name the trump, win the deal">
      <ZozeArt />
    </SharePicture>
  ),
}

// The card components add their SVG definitions to `document`, which does not exist in Node.
Object.assign(globalThis, { document: new Window().document })
// Has to follow the assignment of `document` and precede the rendering below.
installCardFaceDefs()

const drawings = Object.entries(PICTURES).map(([name, picture]) => {
  const markup = renderToStaticMarkup(picture)
  // A string pattern replaces only the first match, here the end of the opening `svg` tag, so the
  // definitions become the first content of the picture. React escapes this character in attribute
  // values, so an earlier one cannot occur.
  return [name, markup.replace('>', `>${referencedDefs(markup)}`)]
})

// The last two pictures are complete as they are and skip the step that inserts definitions. JPEG
// has no transparency, so each drawing has to fill the whole area itself.
await makePictures(
  [...drawings, ['velmora304', shareCard], ['kestani29', renderToStaticMarkup(<ShareCard />)]].map(
    ([name, drawing = '']) => ({ file: `share/${name}`, ...SIZE, drawing, formats: ['jpg'] }),
  ),
)
