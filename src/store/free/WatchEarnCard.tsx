/*
 * Shows the offer of coins for watching an ad in whichever state the caller passes in.
 * `WatchEarnCard` turns that state into texts and a button or link, and `CardContent` lays them
 * out the same way for each state. The card holds no state and starts no ad itself: a click goes
 * to `onWatchAd`, and progress appears when the caller passes a new state.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { AdTicketPicture } from './AdTicketPicture'
import { ClockIcon, PlayIcon } from './buttonIcons'
import { DownloadAppLink } from './DownloadAppLink'
import { type LiveWatchState, type WatchEarnCardState, watchTexts } from './watchEarnState'
import './freeCards.css'
import './WatchEarnCard.css'

/**
 * `state` ends up only in the `data-state` attribute; layout and texts depend on the other
 * properties.
 */
type CardContentProps = {
  testId: string
  state: string
  label: string
  pill: string
  /**
   * Spoken in place of `pill` where the short text says too little; defaults to `pill`.
   */
  pillLabel?: string
  tag: string
  note: string
  /**
   * Adds the padlock to the ticket. It doesn't disable the action, which the caller has to do.
   */
  isLocked?: boolean
  action: ReactNode
}

const CardContent = ({
  testId,
  state,
  label,
  pill,
  pillLabel = pill,
  tag,
  note,
  isLocked = false,
  action,
}: CardContentProps) => (
  <section className="v-card v-panel free-card watch-card" aria-label={label} data-state={state} data-testid={testId}>
    <header className="free-card-head">
      <div className="free-card-title">
        <Eyebrow>Bonus Coins</Eyebrow>
        <h3 className="v-heading">Watch &amp; Earn</h3>
      </div>
      <Chip tone="good" className="watch-pill" role="img" aria-label={pillLabel} data-testid={`${testId}-pill`}>
        <i />
        {pill}
      </Chip>
    </header>
    <div className="watch-stage" data-testid={`${testId}-stage`}>
      <div className="watch-capsule">
        <span className="watch-motif" data-testid={`${testId}-motif`}>
          <AdTicketPicture locked={isLocked} />
        </span>
        <Chip className="watch-tag">{tag}</Chip>
      </div>
    </div>
    <footer className="free-card-foot">
      <p className="v-note">{note}</p>
      {action}
    </footer>
  </section>
)

/**
 * States in which the button can be pressed; `failed` is one of them, so the player can try again.
 * A kind that is not listed gets a disabled button, including one added later.
 */
const INTERACTIVE_STATES: readonly LiveWatchState['kind'][] = ['available', 'failed']

type WatchEarnCardProps = {
  state?: WatchEarnCardState
  onWatchAd?: () => void
  testId?: string
}

/** Offers coins for watching an ad, or explains where and when that is possible. */
export function WatchEarnCard(props: WatchEarnCardProps) {
  // Without a `state` the card is locked, so a caller has to opt in to offering ads.
  const { state = { kind: 'coming_soon' }, onWatchAd, testId = 'store-watch-card' } = props
  const ctaId = `${testId}-cta`
  // The two early returns use hyphens in `data-state`, unlike the kinds themselves, so style
  // sheets and tests must look for `native-only` and `coming-soon`. Here a download link takes the
  // button's place, and `onWatchAd` is not used.
  if (state.kind === 'native_only')
    return (
      <CardContent
        testId={testId}
        state="native-only"
        label="Watch and Earn — rewarded ads serve in the Velmora 304 Android app"
        pill="Android app"
        pillLabel="Available in the Android app"
        tag="Native"
        note="Optional rewarded-ad bonuses serve inside the Velmora 304 Android app · install it to watch a short video and earn Velmora Coins."
        action={<DownloadAppLink testId={ctaId} />}
      />
    )
  if (state.kind === 'coming_soon')
    return (
      <CardContent
        testId={testId}
        state="coming-soon"
        label="Watch and Earn — optional rewarded-ad bonuses, coming soon with secure ad SDK"
        pill="Soon"
        pillLabel="Coming soon"
        tag="Locked"
        isLocked
        note="Optional rewarded-ad bonuses · arrives with secure ad SDK integration."
        action={
          <Button
            className="watch-cta"
            size="small"
            disabled
            title="Coming soon"
            aria-label="Watch and Earn — coming soon"
            data-testid={ctaId}
          >
            <ClockIcon />
            Coming soon
          </Button>
        }
      />
    )

  // The returns above have removed the two kinds without live texts, which narrows `state` to what
  // `watchTexts` is given here.
  const { button, pill, note } = watchTexts(state)
  const label = `Watch and Earn — ${button}`
  const isClickable = INTERACTIVE_STATES.includes(state.kind)
  // Waiting states show a clock instead of the play symbol. They are not in `INTERACTIVE_STATES`,
  // so a second click can't start another ad meanwhile.
  const isWorking = state.kind === 'loading' || state.kind === 'verifying'
  return (
    <CardContent
      testId={testId}
      state={state.kind}
      label={label}
      pill={pill}
      tag={state.kind === 'granted' ? 'Earned' : 'Watch'}
      note={note}
      action={
        <Button
          className="watch-cta"
          tone="gold"
          size="small"
          disabled={!isClickable}
          aria-disabled={!isClickable}
          title={button}
          aria-label={label}
          data-testid={ctaId}
          onClick={onWatchAd}
        >
          {isWorking ? <ClockIcon /> : <PlayIcon />}
          {button}
        </Button>
      }
    />
  )
}
