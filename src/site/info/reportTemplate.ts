import { buildInfoLine } from '../../shell/product/build'

/** Template of a problem report, to be completed by the player. */
export const reportTemplate = (game?: string) =>
  [
    ...(game ? [`Game:         ${game}`, 'Description:  <what happened>'] : ['Description: <what happened>']),
    'Steps:        <how to reproduce>',
    'Expected:     <what you expected to see>',
    'Actual:       <what you saw>',
    `Build:        ${buildInfoLine()}`,
  ].join('\n')
