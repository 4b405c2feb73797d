import type { CSSProperties, ReactNode } from 'react'
import { ProgressBar } from '../../shell/controls/ProgressBar'
import { useTestId } from '../../shell/product/testIds'
import { TrophyCard, type TrophyCardProps } from './TrophyCard'
import './TrophyCabinet.css'

export type TrophyGroup = {
  /** Id of the tier, or of any other group. */
  readonly id: string
  readonly title: string
  readonly note: ReactNode
  readonly trophies: readonly TrophyCardProps[]
}

type TrophyCabinetProps = {
  /** Introduction, shown beside the number of earned trophies. */
  head: ReactNode
  earned: number
  total: number
  /** Label of the progress: the numbers as text, and the name of the counted items. */
  count: { readonly text: string; readonly unit: string; readonly testId: string }
  groups: readonly TrophyGroup[]
}

const trophyCountVariable = (trophies: number): CSSProperties & Record<'--trophies', number> => ({
  '--trophies': trophies,
})

/** Trophies in groups, and how many of them the player has earned. Empty groups are hidden. */
export function TrophyCabinet({ head, earned, total, count, groups }: TrophyCabinetProps) {
  const testId = useTestId()
  const percent = Math.round((earned / total) * 100)
  return (
    <>
      <div className="trophy-head">
        <div>{head}</div>
        <section className="trophy-completion" aria-label="Cabinet completion">
          <span>
            <strong className="v-heading" data-testid={testId(count.testId)}>
              {count.text}
            </strong>{' '}
            {count.unit}
          </span>
          <ProgressBar className="trophy-progress" value={percent} />
          <span>{percent}% complete</span>
        </section>
      </div>
      <div className="trophy-tiers">
        {groups
          .filter(({ trophies }) => trophies.length > 0)
          .map(({ id, title, note, trophies }) => (
            <section
              key={id}
              className="metal trophy-tier"
              data-tier={id}
              data-testid={testId(`trophy-section-${id}`)}
              style={trophyCountVariable(trophies.length)}
            >
              <h2 className="v-heading">{title}</h2>
              <p className="v-note">{note}</p>
              <ul>
                {trophies.map((trophy) => (
                  <TrophyCard key={trophy.id} {...trophy} />
                ))}
              </ul>
            </section>
          ))}
      </div>
    </>
  )
}
