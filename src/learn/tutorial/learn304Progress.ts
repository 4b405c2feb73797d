import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** Value of the URL parameter `focus` that opens the tutorial to look up the card points. Earlier progress is kept. */
export const CARD_POINTS_GUIDE = 'card-points'

const STATUSES = ['in_progress', 'completed', 'skipped'] as const
type Learn304Status = (typeof STATUSES)[number]

/** The last step of the tutorial that the player reached on this device, and how the last visit ended. */
export interface Learn304Progress {
  readonly step: number
  readonly status: Learn304Status
  readonly updatedAt: string
}

const learn304Progress = createLocalRecord<Learn304Progress | null>({
  key: 'velmora304.learn304TutorialProgress.v1',
  schema: v.nullable(
    v.object({
      step: v.pipe(v.number(), v.finite(), v.minValue(0), v.transform(Math.floor)),
      status: v.picklist(STATUSES),
      updatedAt: v.string(),
    }),
  ),
  initial: () => null,
})

export const readLearn304Progress = (): Learn304Progress | null => learn304Progress.read()

export function saveLearn304Progress(step: number, status: Learn304Status): Learn304Progress {
  const progress = { step: Math.max(0, Math.floor(step)), status, updatedAt: new Date().toISOString() }
  learn304Progress.write(progress)
  return progress
}

export const clearLearn304Progress = (): void => void learn304Progress.clear()
export const completeLearn304Progress = (step: number) => saveLearn304Progress(step, 'completed')
export const skipLearn304Progress = (step: number) => saveLearn304Progress(step, 'skipped')
