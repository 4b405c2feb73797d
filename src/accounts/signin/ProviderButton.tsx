import { Button } from '../../shell/controls/Button'
import { Chip } from '../../shell/controls/Card'
import type { OAuthProvider } from '../session/oauthProviders'
import { PROVIDER_NAMES } from '../session/oauthProviders'
import { FacebookLogo, GoogleLogo } from './ProviderLogos'

type ProviderButtonProps = {
  provider: OAuthProvider
  /** False if the provider is not available yet. The button is then marked as "coming soon". */
  live: boolean
  busy: boolean
  className?: string
  /** Prefix of the test id, followed by the provider's name. */
  testId: string
  onStart: () => void
}

export function ProviderButton({
  provider,
  live: isAvailable,
  busy,
  className = 'provider',
  testId,
  onStart,
}: ProviderButtonProps) {
  const { id, label } = provider
  const content = (
    <>
      {id === 'google' ? <GoogleLogo /> : <FacebookLogo />}
      <span>{PROVIDER_NAMES[id]}</span>
    </>
  )
  if (isAvailable)
    return (
      <Button
        className={className}
        aria-label={label}
        disabled={busy}
        data-testid={`${testId}-${id}`}
        onClick={onStart}
      >
        {content}
      </Button>
    )
  return (
    <Button
      className={`${className} coming-soon`}
      aria-label={`${label} — coming soon`}
      aria-disabled="true"
      tabIndex={-1}
      data-testid={`${testId}-${id}-coming-soon`}
    >
      <Chip>Coming soon</Chip>
      {content}
    </Button>
  )
}
