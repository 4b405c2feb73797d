/*
 * Draws the picture of the card for rewarded ads. SVG paints in document order, so the glow comes
 * first, then the coin, then the ticket that partly covers it. The ticket, its play symbol and the
 * optional padlock share one group and tilt together.
 */
import { LinearGradient, RadialGradient } from '../art/Drawing'
import { Coin, GoldDefs } from '../art/gold'

/**
 * Ids are shared by the whole page, so this prefix must differ from those of other drawings.
 * `GoldDefs` and `Coin` must get the same one, and the play triangle also borrows the coin's
 * `-face` gradient.
 */
const ID_PREFIX = 'store-watch'
/**
 * Ticket outline from 3,2 to 41,26, with a notch of radius 4 in each side between y 10 and 18. Its
 * centre is 22,14, the point about which the group rotates; moving the outline means changing that
 * point too. The path is drawn twice, first as a shifted shadow.
 */
const TICKET =
  'M3 4.6A2.6 2.6 0 0 1 5.6 2H38.4A2.6 2.6 0 0 1 41 4.6V10a4 4 0 0 0 0 8V23.4A2.6 2.6 0 0 1 38.4 26H5.6A2.6 2.6 0 0 1 3 23.4V18a4 4 0 0 0 0-8Z'

/** A coin behind a ticket, for the coins earned with an ad. */
export const AdTicketPicture = ({ locked }: { locked: boolean }) => (
  <svg viewBox="0 0 76 48" aria-hidden="true" focusable="false">
    <defs>
      <GoldDefs id={ID_PREFIX} />
      <RadialGradient
        id={`${ID_PREFIX}-light`}
        stops={[
          [0, '#fff0b8', 0.5],
          [1, '#f1d27a', 0],
        ]}
      />
      <LinearGradient
        id={`${ID_PREFIX}-ticket`}
        stops={[
          [0, '#4f9b70'],
          [0.5, '#23603f'],
          [1, '#0d3320'],
        ]}
      />
    </defs>
    <ellipse cx="34" cy="24" rx="34" ry="24" fill={`url(#${ID_PREFIX}-light)`} />
    <Coin id={ID_PREFIX} x={24} y={22} r={17} tilt={-10} monogram />
    <g transform="translate(29 18) rotate(-6 22 14)">
      <path d={TICKET} fill="#04130b" opacity="0.5" transform="translate(.6 1.4)" />
      <path d={TICKET} fill={`url(#${ID_PREFIX}-ticket)`} stroke="#f1d27a" strokeWidth="0.9" />
      <path d="M12.5 4V24" stroke="#f1d27a" strokeWidth="0.9" strokeDasharray="1.6 1.6" opacity="0.8" />
      <path d="M6 3.6H38" stroke="#d5ffe4" strokeWidth="0.6" opacity="0.6" />
      <circle cx="26" cy="14" r="7.4" fill="#06190f" opacity="0.55" />
      <path
        d="M23.6 9.8 31 14 23.6 18.2Z"
        fill={`url(#${ID_PREFIX}-face)`}
        stroke="#fff1b8"
        strokeWidth="0.5"
        strokeLinejoin="round"
      />
      {locked && (
        <g transform="translate(38 22)">
          <circle r="6.4" fill="#0b1c13" stroke="#f1d27a" strokeWidth="0.8" />
          <path d="M-2-.6V-2A2 2 0 0 1 2-2V-.6" fill="none" stroke="#f6e3a6" strokeWidth="1.1" />
          <rect x="-3" y="-.8" width="6" height="4.4" rx="0.9" fill="#f6e3a6" />
        </g>
      )}
    </g>
  </svg>
)
