import type { ComponentProps } from 'react'
import { Chip } from '../../shell/controls/Card'
import type { PhaseStatusLabel } from './phaseStatusLabel'
import './EventStatus.css'

/** The status of an event, as a coloured chip. */
export const EventStatus = ({ state, ...rest }: ComponentProps<typeof Chip> & Pick<PhaseStatusLabel, 'state'>) => (
  <Chip {...rest} className="event-status event-colour" data-state={state} />
)
