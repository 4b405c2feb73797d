import { buildInfoLine } from '../../shell/product/build'

/** What a report should tell, to be filled in. */
export const reportTemplate = (game?: string) =>
  [
    ...(game ? [`Game:         ${game}`, 'Description:  <what happened>'] : ['Description: <what happened>']),
    'Steps:        <how to reproduce>',
    'Expected:     <what you expected to see>',
    'Actual:       <what you saw>',
    `Build:        ${buildInfoLine()}`,
  ].join('\n')
