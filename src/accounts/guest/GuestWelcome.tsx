/*
 * Renders the page that a game shows to visitors without an account, along with the building
 * blocks for its panels. `GuestWelcome` supplies the frame: top bar, hero with the two ways to
 * play, a row for the cards and the footer. Link targets and the product's name come from
 * `currentProduct`, while nearly all texts, the logo and the cards come from the caller, so the
 * frame holds little that is specific to one game. The tour and the leaderboard are plain lists
 * that can be placed inside a card. The components declare no state of their own and only turn
 * props into markup.
 */
import type { ReactNode } from 'react'
import { ButtonLink } from '../../shell/controls/Button'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Panel } from '../../shell/controls/Panel'
import { Link } from '../../shell/history/Link'
import { RETURNS_ON_BACK } from '../../shell/history/returnsOnBack'
import { currentProduct } from '../../shell/product/product'
import { useTestId } from '../../shell/product/testIds'
import { LanguageSelector } from '../../shell/strings/LanguageSelector'
import './GuestWelcome.css'
import { Chip } from '../../shell/controls/Card'

type GuestWelcomeProps = {
  /** The logo in the top bar, which links to the home page. */
  brand: ReactNode
  /**
   * The subtitle is rendered inside a paragraph element, so it may contain inline content such as
   * emphasis or links, but no blocks such as lists or further paragraphs.
   */
  copy: {
    signIn: string
    eyebrow: string
    title: string
    subtitle: ReactNode
    start: string
    instant: string
    /** Footer text that says what the game is not, such as gambling. */
    disclaimer: string
  }
  /**
   * These ids are put on the elements unchanged. The ids of the page and of the two play buttons
   * are fixed names that pass through the function from `useTestId` instead.
   */
  testIds: { language: string; brand: string; signIn: string }
  /** The title in the game's local script. */
  nativeTitle?: ReactNode
  /** One or more `GuestCard`s. */
  children: ReactNode
  /**
   * Comes last in the footer, after the three policy links.
   */
  foot?: ReactNode
}

/**
 * Welcome page for visitors without an account. It has buttons to play as a guest or to sign in, and panels that
 * present the game.
 */
export function GuestWelcome({ brand, copy, testIds, nativeTitle, children, foot }: GuestWelcomeProps) {
  const id = useTestId()
  // The name labels the logo link for screen readers, because `brand` can be a picture without
  // text. It replaces whatever text `brand` contains as the link's accessible name.
  const { name, routes } = currentProduct()
  return (
    <div className="guest-play" data-testid={id('guest-play-page')}>
      <div className="guest-play-scenery" aria-hidden="true">
        <i />
        <i />
        <i />
        <i />
      </div>
      <header className="guest-play-bar">
        <LanguageSelector testId={testIds.language} />
        <Link className="v-link" to={routes.home} aria-label={name} data-testid={testIds.brand}>
          {brand}
        </Link>
        <ButtonLink to={routes.signIn} size="small" className="guest-play-signin" data-testid={testIds.signIn}>
          {copy.signIn}
        </ButtonLink>
      </header>
      <main className="guest-play-content">
        <section className="guest-play-hero">
          <Eyebrow>{copy.eyebrow}</Eyebrow>
          <h1>{copy.title}</h1>
          {nativeTitle}
          <div className="guest-play-filigree" aria-hidden="true" />
          <p>{copy.subtitle}</p>
          <div className="guest-play-ways">
            <ButtonLink to={routes.lobby} tone="gold" className="v-sheen" data-testid={id('guest-play-start')}>
              {copy.start}
            </ButtonLink>
            <ButtonLink to={routes.play} tone="green" data-testid={id('guest-play-instant')}>
              {copy.instant}
            </ButtonLink>
          </div>
        </section>
        <div className="guest-play-cards">{children}</div>
        <footer className="guest-play-footer">
          <span>{copy.disclaimer}</span>
          <Link className="v-link" to={routes.privacy} state={RETURNS_ON_BACK}>
            Privacy
          </Link>
          <Link className="v-link" to={routes.terms} state={RETURNS_ON_BACK}>
            Terms
          </Link>
          <Link className="v-link" to={routes.noGambling} state={RETURNS_ON_BACK}>
            No-Gambling Policy
          </Link>
          {foot}
        </footer>
      </main>
    </div>
  )
}

/**
 * The link is required, so each card ends with one, below its `children`. Without a `pill`, or
 * with an empty one, no chip is rendered.
 */
type GuestCardProps = {
  testId: string
  pill?: string
  title: ReactNode
  link: { to: string; label: string }
  children: ReactNode
}

export const GuestCard = ({ testId, pill, title, link, children }: GuestCardProps) => (
  <Panel className="guest-play-card" data-testid={testId}>
    {pill && <Chip className="guest-play-pill">{pill}</Chip>}
    <h2 className="v-heading">{title}</h2>
    {children}
    <Link className="v-link" to={link.to}>
      {link.label}
    </Link>
  </Panel>
)

/**
 * Steps carry no id, so the list uses their position as the React key. That suits a fixed list; if
 * steps were reordered or inserted while shown, React would reuse the elements by position.
 */
export type TourStep = { readonly badge: ReactNode; readonly text: ReactNode }

/** A short introduction to the game in a few steps. */
export const GuestTour = ({ steps }: { steps: readonly TourStep[] }) => (
  <ul>
    {steps.map(({ badge, text }, index) => (
      <li key={index}>
        <i>{badge}</i>
        <span>{text}</span>
      </li>
    ))}
  </ul>
)

/**
 * `rank` is also the React key, so two players in one list must not share a rank. Rows appear in
 * the order given and are not sorted by rank, so the caller has to pass them in order.
 */
export type RankedPlayer = { readonly rank: number; readonly name: string; readonly note: string }

/** A sample leaderboard. */
export const SampleLeaderboard = ({ rows }: { rows: readonly RankedPlayer[] }) => (
  <ol>
    {rows.map(({ rank, name, note }) => (
      <li key={rank}>
        <b>#{rank}</b>
        <span>{name}</span>
        <em>{note}</em>
      </li>
    ))}
  </ol>
)
