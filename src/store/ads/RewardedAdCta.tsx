import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { type RewardedAdState, rewardedAdCtaLabels } from './rewardedAdState'
import './RewardedAdCta.css'

interface RewardedAdCtaProps {
  state: RewardedAdState
  onTrigger: () => void
  /** While an ad is available. */
  mainLabel: string
  subLabel?: string
  testId?: string
}

/** The button of a rewarded ad; it says by itself how the offer stands. */
export function RewardedAdCta({ state, onTrigger, mainLabel, subLabel, testId }: RewardedAdCtaProps) {
  const navigate = useNavigate()
  const press = () => (state.kind === 'needs_account' ? navigate(currentProduct().routes.signIn) : onTrigger())
  const { disabled, glyph, main = mainLabel, sub } = rewardedAdCtaLabels(state)
  return (
    <div className="rewarded-ad" data-testid={testId && `${testId}-wrap`}>
      <button
        type="button"
        data-state={state.kind}
        aria-disabled={disabled}
        data-testid={testId}
        onClick={() => !disabled && press()}
      >
        <i aria-hidden="true">{glyph}</i>
        <span>
          <b>{main}</b>
          <small>{subLabel ?? sub}</small>
        </span>
      </button>
    </div>
  )
}
