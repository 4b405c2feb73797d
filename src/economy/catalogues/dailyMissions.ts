/**
 * Defines the daily missions and finds them by id. Each one pairs a target with the name of a
 * counter, and no progress is stored here. The entries are frozen one by one while the list is
 * built at load.
 */
export type DailyMissionId = 'complete_one_match' | 'win_one_match' | 'play_three_hands'

export type DailyMission = {
  readonly id: DailyMissionId
  readonly title: string
  readonly description: string
  readonly target: number
  /** The counter of today's progress that the mission uses. */
  readonly counter: 'completedMatches' | 'wonMatches' | 'playedHands'
  readonly reward: { readonly coins: number; readonly xp: number }
}

export const DAILY_MISSIONS: readonly DailyMission[] = Object.freeze([
  mission({
    id: 'complete_one_match',
    title: 'Complete one match',
    description: "Finish any match to claim today's reward.",
    target: 1,
    counter: 'completedMatches',
    reward: { coins: 150, xp: 100 },
  }),
  mission({
    id: 'win_one_match',
    title: 'Win one match',
    description: 'Win any match for a larger reward.',
    target: 1,
    counter: 'wonMatches',
    reward: { coins: 200, xp: 150 },
  }),
  mission({
    id: 'play_three_hands',
    title: 'Play three hands',
    description: 'Play three hands across any matches today.',
    target: 3,
    counter: 'playedHands',
    reward: { coins: 100, xp: 75 },
  }),
])

/**
 * Throws for an unknown id, so callers need no check for `undefined` but must pass an id from the
 * list.
 */
export function findDailyMission(id: string): DailyMission {
  const mission = DAILY_MISSIONS.find((item) => item.id === id)
  if (!mission) throw new Error(`Unknown mission id: ${id}`)
  return mission
}

function mission(item: DailyMission): DailyMission {
  // `Object.freeze` is shallow, so without this line the coins and XP could still be changed.
  Object.freeze(item.reward)
  return Object.freeze(item)
}
