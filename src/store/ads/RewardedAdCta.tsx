/*
 * Shows a rewarded ad offer as a link to the sign-in page if an account is needed, and otherwise
 * as a button that calls `onTrigger`. Both have the same content and attributes.
 */
import { Link } from '../../shell/history/Link'
import { currentProduct } from '../../shell/product/product'
import { type RewardedAdState, rewardedAdCtaLabels } from './rewardedAdState'
import './RewardedAdCta.css'

interface RewardedAdCtaProps {
  state: RewardedAdState
  onTrigger: () => void
  /** Label while an ad is available. */
  mainLabel: string
  subLabel?: string
  testId?: string
}

/** Button of a rewarded ad. Its text shows the state of the offer. */
export function RewardedAdCta({ state, onTrigger, mainLabel, subLabel, testId }: RewardedAdCtaProps) {
  // `mainLabel` is used only if the state has no main text of its own. `subLabel`, in contrast,
  // replaces the text of the state.
  const { disabled, glyph, main = mainLabel, sub } = rewardedAdCtaLabels(state)
  const elementProps = { className: 'rewarded-ad-cta', 'data-state': state.kind, 'data-testid': testId }
  const content = (
    <>
      <i aria-hidden="true">{glyph}</i>
      <span>
        <b>{main}</b>
        <small>{subLabel ?? sub}</small>
      </span>
    </>
  )
  // With `aria-disabled` the button keeps its focus but still receives clicks, so the handler must
  // check `disabled` itself.
  return (
    <div className="rewarded-ad" data-testid={testId && `${testId}-wrap`}>
      {state.kind === 'needs_account' ? (
        <Link {...elementProps} to={currentProduct().routes.signIn}>
          {content}
        </Link>
      ) : (
        <button {...elementProps} type="button" aria-disabled={disabled} onClick={() => !disabled && onTrigger()}>
          {content}
        </button>
      )}
    </div>
  )
}
