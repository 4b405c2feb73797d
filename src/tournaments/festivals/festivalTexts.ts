import { formatLocalCount } from '../../shell/texts/numberTexts'
import type { FestivalEvent } from './festivalEvents'

/** The day as the player's device writes it. Events begin and end by UTC, so everybody reads the same day. */
export const formatEventDate = (iso: string): string =>
  new Date(iso).toLocaleDateString(undefined, { day: 'numeric', month: 'short', timeZone: 'UTC' })

type Rewards = Pick<FestivalEvent, 'participationReward' | 'milestoneReward'>

export function festivalRewardText({ participationReward, milestoneReward }: Rewards): string {
  const { coins, cosmeticIds = [] } = participationReward
  const parts = []
  if (coins !== 0) parts.push(`${formatLocalCount(coins)} coins`)
  if (cosmeticIds.length > 0) parts.push('in-game skin')
  if (milestoneReward.titleFlair) parts.push(`title: ${milestoneReward.titleFlair}`)
  return parts.join(' + ')
}
