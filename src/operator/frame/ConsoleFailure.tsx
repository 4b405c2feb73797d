/*
 * Shows an alert card for a failed backend request, with a text chosen by the kind of failure and
 * a button that repeats the request.
 */
import type { CallState } from '../../shell/backend/useBackendCall'
import { Button } from '../../shell/controls/Button'
import { Card } from '../../shell/controls/Card'
import '../gate/GatePanel.css'

/**
 * Narrows the call state to its two failure kinds, so a caller must rule out loading and loaded
 * states before rendering the card.
 */
type FailedCall = Extract<CallState<unknown>, { kind: 'failed' | 'unavailable' }>

/** Returns the text for a failed request. Operators, unlike players, see the backend's original error message. */
function consoleFailureText(call: FailedCall): string {
  if (call.kind === 'unavailable') return 'This build has no backend, or its backend does not offer these figures yet.'
  if (call.reason === 'unreadable') return 'Server returned an unexpected payload — please retry.'
  // An empty message also falls back to the general text, so the card does not stay without an
  // explanation.
  return call.error.message || 'Network error'
}

type ConsoleFailureProps = {
  call: FailedCall & { reload(): void }
  title: string
  testId: string
  retryTestId: string
}

export const ConsoleFailure = ({ call, title, testId, retryTestId }: ConsoleFailureProps) => (
  <Card className="gate-panel" role="alert" data-testid={testId}>
    <h2 className="v-heading">{title}</h2>
    <p>{consoleFailureText(call)}</p>
    <Button tone="gold" onClick={call.reload} data-testid={retryTestId}>
      Try again
    </Button>
  </Card>
)
