/*
 * Draws the brand pictures of the game and its studio as React elements, which the scripts turn
 * into markup. `Art` supplies the svg element and the paints, while `Coin` and `BackFace` are bare
 * parts that several pictures place and scale. Those parts refer to the paints by id, so they have
 * their colours only inside an `Art`.
 */
import type { ReactNode } from 'react'
import { Alpona } from './Alpona'

/**
 * `BackFace` depends on this size: its frames are inset by hand, as in 330 - 2 * 9 = 312, and its
 * ornament is centred at (165, 231). A change here means changing those numbers, too.
 */
const BACK = { width: 330, height: 462 }

const GOLD = (
  <linearGradient id="gold" x2="0" y2="1">
    <stop stopColor="#fff6c8" />
    <stop offset=".5" stopColor="#f1d27a" />
    <stop offset="1" stopColor="#9a6d1c" />
  </linearGradient>
)

/**
 * Every `Art` contains all of these, whether its picture uses them or not. The gradients stretch
 * to the shape they fill, so the coin keeps its highlight at the upper left at any scale.
 */
const PAINTS = (
  <defs>
    {GOLD}
    <radialGradient id="coin" cx=".3" cy=".25" r=".95">
      <stop stopColor="#fff3c0" />
      <stop offset=".28" stopColor="#f1d27a" />
      <stop offset=".62" stopColor="#c9962f" />
      <stop offset="1" stopColor="#7d5512" />
    </radialGradient>
    <linearGradient id="silver" x2="0" y2="1">
      <stop stopColor="#fff" />
      <stop offset=".32" stopColor="#eef1f4" />
      <stop offset=".66" stopColor="#8e97a1" />
      <stop offset="1" stopColor="#69727c" />
    </linearGradient>
    <radialGradient id="wood" cx=".5" cy=".3" r=".85">
      <stop stopColor="#7a3a16" />
      <stop offset=".5" stopColor="#3a1a0b" />
      <stop offset="1" stopColor="#140804" />
    </radialGradient>
    <radialGradient id="jade" cx=".5" cy=".45" r=".75">
      <stop stopColor="#12776a" />
      <stop offset=".6" stopColor="#0c5d52" />
      <stop offset="1" stopColor="#062b25" />
    </radialGradient>
  </defs>
)

type ArtProps = { width: number; height: number; children: ReactNode }

/**
 * One unit is one pixel at the original size. The width must stay directly before the height:
 * `gameIcons.tsx` searches the markup for this pair of attributes to resize the icon, and would
 * otherwise leave it at 512 pixels.
 */
const Art = ({ width, height, children }: ArtProps) => (
  <svg xmlns="http://www.w3.org/2000/svg" width={width} height={height} viewBox={`0 0 ${width} ${height}`}>
    {PAINTS}
    {children}
  </svg>
)

/**
 * With this anchor, x is the middle of the text, but y is still the baseline. `Coin` therefore
 * lowers its number by 0.357 of the font size, which is 8.2 units for 23. Letter spacing also adds
 * a gap after the last letter, so `StudioMark` shifts its lines by half of it: 256 + 12 / 2 = 262
 * and 256 + 20 / 2 = 266.
 */
const CENTRED_TEXT = { textAnchor: 'middle' } as const
const DECORATIVE = { ...CENTRED_TEXT, fontFamily: 'Cinzel Decorative', fontWeight: 900 } as const

/** The coin of Kestani 29, 64 units wide, with its centre at the origin. */
const Coin = ({ fontSize = 23 }) => (
  <>
    <circle r={32} fill="url(#coin)" />
    <circle r={31.5} fill="none" stroke="#fbe9ae" />
    <circle r={30.2} fill="none" stroke="#7d5512" strokeWidth={1.2} />
    <circle r={29} fill="none" stroke="#f1d27a" />
    <text
      {...DECORATIVE}
      y={fontSize * 0.357}
      fontSize={fontSize}
      fill="url(#silver)"
      stroke="#2c3036"
      strokeWidth={1}
      style={{ paintOrder: 'stroke' }}
    >
      29
    </text>
  </>
)

/**
 * The ornament takes its colour from the group around it through `currentColor`. At 400 * .69 =
 * 276 units, it stays within the inner frame of 292. The corner stars sit 38 units from the edges,
 * hence 292 and 424.
 */
const BackFace = () => (
  <>
    <rect {...BACK} rx={20} fill="#f5efe0" />
    <rect x={9} y={9} width={312} height={444} rx={13} fill="url(#jade)" stroke="#d6a93f" strokeWidth={2.5} />
    <rect x={19} y={19} width={292} height={424} rx={8} fill="none" stroke="#d6a93f" strokeOpacity={0.6} />
    <g color="#e5bd5c" transform="translate(165 231) scale(.69)">
      <Alpona />
    </g>
    {[
      [38, 38],
      [292, 38],
      [38, 424],
      [292, 424],
    ].map(([x, y]) => (
      <path
        key={`${x} ${y}`}
        d="M0-11C3-3 3-3 11 0C3 3 3 3 0 11C-3 3-3 3-11 0C-3-3-3-3 0-11Z"
        fill="#e5bd5c"
        transform={`translate(${x} ${y})`}
      />
    ))}
  </>
)

/**
 * Nothing is painted behind the card, so the area outside its rounded corners stays transparent.
 */
export const CardBack = () => (
  <Art {...BACK}>
    <BackFace />
  </Art>
)

/**
 * There is no background here either. The coin has a radius of 32 * 1.7 = 54 units, so it stays
 * just below the upper edge with its centre at y = 58.
 */
export const Wordmark = () => (
  <Art width={512} height={236}>
    <g transform="translate(256 58) scale(1.7)">
      <Coin />
    </g>
    <text {...DECORATIVE} x={256} y={172} fontSize={65} letterSpacing={2} fill="url(#gold)">
      KESTANI 29
    </text>
    <text {...CENTRED_TEXT} x={256} y={219} fontFamily="Hind Siliguri" fontWeight={600} fontSize={34} fill="#e5bd5c">
      কেস্তানি ২৯
    </text>
  </Art>
)

/** The application icon of Kestani 29. It has a margin around the coin, because phones crop it to different shapes. */
export const KestaniIcon = () => (
  <Art width={512} height={512}>
    <rect width={512} height={512} fill="url(#wood)" />
    <g transform="translate(256 256) scale(6.2)">
      <Coin fontSize={35} />
    </g>
  </Art>
)

/** A star with four points, like a reflection on a gem. */
const STAR = 'M0-88C9-22 22-9 88 0C22 9 9 22 0 88C-9 22-22 9-88 0C-22-9-9-22 0-88Z'

/** The logo of the studio, which is independent of its games. */
export const StudioMark = () => (
  <Art width={512} height={512}>
    <g fill="none" stroke="url(#coin)" transform="translate(256 186)">
      <circle r={148} strokeWidth={9} />
      <circle r={133} strokeWidth={2} />
      <path d={STAR} transform="rotate(45) scale(.98)" fill="url(#coin)" stroke="none" opacity={0.75} />
      <path d={STAR} transform="scale(1.28)" fill="url(#coin)" stroke="none" />
    </g>
    <g {...CENTRED_TEXT} fontFamily="Cinzel" fill="#c9962f">
      <text x={262} y={416} fontWeight={900} fontSize={68} letterSpacing={12}>
        ORVELLE
      </text>
      <text x={266} y={468} fontWeight={600} fontSize={34} letterSpacing={20}>
        GAMES
      </text>
    </g>
  </Art>
)

/**
 * The transforms of the fan apply from right to left. A card shrinks to 178 by 249 units, moves
 * left by half its width and up by 410, and then turns around (300, 640), a pivot just below the
 * picture. The coin comes after the cards because it covers their lower ends. All lines of text
 * share the centre x = 842.
 */
export const ShareCard = () => (
  <Art width={1200} height={630}>
    <rect width={1200} height={630} fill="url(#wood)" />
    <g color="#f3dcae" opacity={0.1} transform="translate(300 330) scale(2.1)">
      <Alpona />
    </g>
    {[-27, -9, 9, 27].map((angle) => (
      <g key={angle} transform={`translate(300 640) rotate(${angle}) translate(-89 -410) scale(.54)`}>
        <rect x={-5} y={4} width={342} height={468} rx={24} opacity={0.35} />
        <BackFace />
      </g>
    ))}
    <g transform="translate(300 454) scale(3)">
      <circle r={35} opacity={0.45} cy={2} />
      <Coin />
    </g>
    <text {...DECORATIVE} x={842} y={268} fontSize={98} letterSpacing={3} fill="url(#gold)">
      KESTANI
    </text>
    <text {...DECORATIVE} x={842} y={384} fontSize={118} letterSpacing={5} fill="url(#gold)">
      29
    </text>
    <text {...CENTRED_TEXT} x={842} y={454} fontFamily="Hind Siliguri" fontWeight={600} fontSize={44} fill="#ffe6a1">
      কেস্তানি ২৯
    </text>
    <text
      {...CENTRED_TEXT}
      x={842}
      y={514}
      fontFamily="Cinzel"
      fontWeight={600}
      fontSize={27}
      letterSpacing={1.5}
      fill="#f5efe0"
    >
      The game of Jacks and nerve
    </text>
  </Art>
)
