import * as v from 'valibot'
import { createLocalRecord } from '../../shell/storage/localRecord'

/** The player's position in the tutorial on this device, and how the last visit ended. */
export type KestaniTutorialProgress = {
  /** Index of the lesson, starting at 0. */
  readonly step: number
  readonly status: 'in_progress' | 'completed' | 'skipped'
}

const record = createLocalRecord<KestaniTutorialProgress | null>({
  key: 'kestani29.learn.tutorial.progress.v1',
  schema: v.nullable(v.object({ step: v.number(), status: v.picklist(['in_progress', 'completed', 'skipped']) })),
  initial: () => null,
})

export const readKestaniTutorialProgress = (): KestaniTutorialProgress | null => record.read()
export const clearKestaniTutorialProgress = () => void record.clear()
export const saveKestaniTutorialProgress = (progress: KestaniTutorialProgress) => void record.write(progress)
