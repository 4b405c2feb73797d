/*
 * Draws the opening section of the landing page: the slogan, a sentence on what the game offers,
 * two buttons and a fan of five cards. `offersText` puts the sentence together at each render,
 * asking the season modules whether cups and festivals are over. One button leads to `/signin`,
 * the other scrolls to the `how` scene of the same page.
 */
import type { CSSProperties } from 'react'
import { areCupsOver } from '../../../economy/catalogues/cupSeason'
import { Button, ButtonLink } from '../../../shell/controls/Button'
import { Eyebrow } from '../../../shell/controls/Eyebrow'
import { areFestivalsOver } from '../../../tournaments/festivals/festivalEvents'
import { sceneIndex, scrollToLandingScene } from '../landingScenes'
import './Scene.css'
import './HeroScene.css'

/**
 * File names of the pictures in `/landing-art/`, from left to right. Each card gets its index
 * minus 2 as `--place`, so the places run from -2 to 2 and `back` stands in the middle at 0. With
 * another number of cards, that 2 must change too. The cast is needed because `CSSProperties` does
 * not know custom properties.
 */
const HERO_CARDS = ['ace', 'king', 'back', 'queen', 'jack']

/** Names cups and festivals only while there are more to come. */
function offersText(): string {
  // An event that is over adds an empty array, so it leaves neither a gap nor a stray comma.
  const events = [
    ...(areCupsOver() ? [] : ['cups for pairs']),
    ...(areFestivalsOver() ? [] : ['festivals through the year']),
  ]
  // The last entry carries the full stop, because another sentence follows in the paragraph. It
  // must therefore stay last.
  const offers = [...events, 'a ranked ladder from Bronze to Master', 'a score of its own and a season pass.'].join(
    ', ',
  )
  // The first entry varies, so the capital is set here: “Cups for pairs, …” during the season, and
  // “A ranked ladder …” when cups and festivals are both over.
  return offers.charAt(0).toUpperCase() + offers.slice(1)
}

export function HeroScene() {
  return (
    <section id="scene-hero" className="land-scene land-hero" aria-labelledby="hero-scene-title">
      <div className="land-hero-words">
        <p className="land-publisher" data-testid="landing-publisher-brand">
          ORVELLE <span aria-hidden="true">·</span> GAMES
        </p>
        <Eyebrow className="land-eyebrow">Early public preview · A South Asian classic, reborn</Eyebrow>
        <h1 id="hero-scene-title">
          Hide the trump.
          <br />
          Take the <span>304</span>
        </h1>
        <p className="land-hero-tag">
          Bid, choose your trump and capture <b>304 points</b> in South Asia’s great partnership card game, now online
          with friends. <b>Pure skill, zero gambling.</b>
        </p>
        <p className="v-hero-aside">{offersText()} All of it for in-game items only.</p>
        <div className="land-hero-ways">
          <ButtonLink to="/signin" tone="gold" className="v-sheen land-play" data-testid="landing-play-free-hero">
            ▶ Play Free Now
          </ButtonLink>
          <Button data-testid="landing-how-hero" onClick={() => scrollToLandingScene(sceneIndex('how'))}>
            How to play →
          </Button>
        </div>
      </div>
      <div className="land-fan" aria-hidden="true">
        <div className="land-fan-cards">
          {HERO_CARDS.map((card, index) => (
            // The pictures are loaded lazily, so that the text appears first.
            <img
              key={card}
              src={`/landing-art/${card}.webp`}
              width={110}
              height={158}
              alt=""
              loading="lazy"
              decoding="async"
              style={{ '--place': index - 2 } as CSSProperties}
            />
          ))}
        </div>
      </div>
    </section>
  )
}
