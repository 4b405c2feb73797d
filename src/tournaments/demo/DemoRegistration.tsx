/*
 * Renders the registration controls from `demo.state` and passes clicks on to the functions of
 * `demo`. Only the typed name is kept here; participants, status and capacity come in through the
 * prop, so the enabled buttons follow from the tournament state at each render.
 */
import { useState } from 'react'
import { Button } from '../../shell/controls/Button'
import { Card, Chip } from '../../shell/controls/Card'
import { Field } from '../../shell/controls/Field'
import type { useDemoTournament } from './useDemoTournament'
import './demo.css'

/**
 * Derived from the hook, so that components taking `demo` as a prop follow a change of its return
 * value without a second declaration.
 */
export type Demo = ReturnType<typeof useDemoTournament>

/** Form that registers participants for the demo tournament and starts the tournament. */
export function DemoRegistration({ demo }: { demo: Demo }) {
  // A draft that reaches the tournament only when Register passes it to `demo.registerSelf`. The
  // reset button does not touch it.
  const [name, setName] = useState('You')
  const { definition, state } = demo
  // Registering and closing depend on this status, whereas reset is possible at any time.
  const isOpen = state.status === 'registration'
  // Looks for the fixed id `self`, not the name, so another participant with the same display name
  // does not block the button.
  const isRegistered = state.participants.some(({ id }) => id === 'self')
  return (
    <Card className="tour-demo" data-allow-scroll="true" data-testid="tournaments-actions">
      <h2 className="v-heading">Your participation</h2>
      <div className="tour-demo-row">
        <Field
          label="Display name"
          hideLabel
          placeholder="Display name"
          value={name}
          data-testid="tournaments-displayname"
          onChange={(event) => setName(event.target.value)}
        />
        <Button
          disabled={!isOpen || isRegistered}
          data-testid="tournaments-register"
          onClick={() => demo.registerSelf(name)}
        >
          {isRegistered ? 'Registered' : 'Register'}
        </Button>
        <Button disabled={!isOpen} data-testid="tournaments-close" onClick={demo.closeAndStart}>
          Close registration & start
        </Button>
        <Button data-testid="tournaments-reset" onClick={demo.reset}>
          Reset demo
        </Button>
        <Chip data-status={state.status} data-testid="tournaments-status">
          {state.status.replaceAll('_', ' ')}
        </Chip>
      </div>
      <p>
        Registered: {state.participants.length} / {definition.capacity}.
        {definition.registration.allowBotFill
          ? ' Empty seats fill with AI players on close.'
          : ' No AI fill — capacity must be reached by humans.'}
      </p>
    </Card>
  )
}
