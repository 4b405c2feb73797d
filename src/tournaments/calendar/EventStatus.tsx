import type { ComponentProps } from 'react'
import { Chip } from '../../shell/controls/Card'
import type { PhaseStatusLabel } from './phaseStatusLabel'
import './EventStatus.css'

/** Whether an event is on, in the colour that says the same. */
export const EventStatus = ({ state, ...rest }: ComponentProps<typeof Chip> & Pick<PhaseStatusLabel, 'state'>) => (
  <Chip {...rest} className="event-status event-colour" data-state={state} />
)
