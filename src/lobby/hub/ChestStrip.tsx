/*
 * Renders a fixed panel around a button that the caller supplies. It keeps no state and starts no
 * ad itself. The number of coins in the text comes from the catalogue entry `lobby_daily_chest`,
 * so a change there shows up here without an edit.
 */
import type { ReactNode } from 'react'
import { placementCoins } from '../../economy/catalogues/adPlacements'
import '../../shell/controls/controls.css'
import './ChestStrip.css'

/** Panel in the lobby that offers coins for watching an ad, once a day. `children` is the button that starts the ad. */
export const ChestStrip = ({ children }: { children: ReactNode }) => (
  <section className="v-card lobby-earn-strip" data-testid="lobby-earn-strip">
    <ChestPicture />
    <div>
      <h2 className="v-heading">
        Daily Chest <span aria-hidden="true">✦</span>
      </h2>
      <p className="v-note">
        Watch a short ad — earn +{placementCoins('lobby_daily_chest')} Coins minted by the game. One chest per day.
        Optional, server-verified.
      </p>
    </div>
    {children}
  </section>
)

/**
 * Later shapes cover earlier ones: shadow, wood, gold edges and bands, then the lock with its
 * keyhole. The first two gold paths repeat the wooden lid and body, so a new outline must be
 * entered in both places. The fills find their gradients by id in the whole document, so these ids
 * must stay unique on the page.
 */
const ChestPicture = () => (
  <svg className="lobby-chest" viewBox="0 0 64 52" aria-hidden="true" focusable="false">
    <defs>
      <linearGradient id="lobby-chest-gold" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0" stopColor="#fff0bd" />
        <stop offset="0.5" stopColor="#e3b350" />
        <stop offset="1" stopColor="#8f6014" />
      </linearGradient>
      <linearGradient id="lobby-chest-wood" x1="0" y1="0" x2="0" y2="1">
        <stop offset="0" stopColor="#a4552c" />
        <stop offset="1" stopColor="#4b1f0d" />
      </linearGradient>
    </defs>
    <ellipse cx="32" cy="48" rx="28" ry="3.6" opacity="0.4" />
    <path d="M6 24C6 10 14 4 32 4S58 10 58 24Z" fill="url(#lobby-chest-wood)" />
    <path d="M6 26H58V44A3 3 0 0 1 55 47H9A3 3 0 0 1 6 44Z" fill="url(#lobby-chest-wood)" />
    <g fill="none" stroke="url(#lobby-chest-gold)" strokeWidth="3">
      <path d="M6 24C6 10 14 4 32 4S58 10 58 24Z" />
      <path d="M6 26H58V44A3 3 0 0 1 55 47H9A3 3 0 0 1 6 44Z" />
      <path d="M18 6V47M46 6V47" strokeWidth="4" />
    </g>
    <path d="M25 18H39V31C39 35 36 37 32 37S25 35 25 31Z" fill="url(#lobby-chest-gold)" stroke="#5a3a08" />
    <path d="M32 23A2.6 2.6 0 0 1 33.4 27.8L34 32H30L30.6 27.8A2.6 2.6 0 0 1 32 23Z" fill="#4b2a06" />
  </svg>
)
