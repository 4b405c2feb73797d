import { useEffect, useState } from 'react'
import { type Achievement, subscribeAchievementUnlocks } from '../../accounts/career/achievements'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import '../../accounts/tiers/metals.css'
import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import './AchievementToastStack.css'

const MAX_VISIBLE = 3
/** Phones have space for only one toast beside the cards. Further toasts wait. */
const hasSpaceForOneToast = () => matchesMedia('(max-height: 560px)')
const TOAST_LIFETIME_MS = 5200
/** Delay between two toasts, so that the player notices each one. */
const TOAST_GAP_MS = 200

/** Elements that toasts must not cover: the scorecard, the animation for a new tier, a dialog, and the coach's tips. */
const BLOCKING_ELEMENTS = '.pt-scorecard, .tier-promotion, dialog[open], .match-coach'
const isScreenBlocked = () => document.hidden || document.querySelector(BLOCKING_ELEMENTS) !== null

interface VisibleAchievement {
  readonly key: number
  readonly achievement: Achievement
  readonly shownAtMs: number
  /** True if the toast was shown before and then hidden by a more important element. Screen readers have read it. */
  readonly isRepeated: boolean
}

/**
 * On every page, shows a toast for each new achievement. Toasts wait while a more important element is visible, or while
 * the player uses another tab.
 */
export function AchievementToastStack() {
  const [shown, setShown] = useState<readonly VisibleAchievement[]>([])

  useEffect(() => {
    let queue: readonly Achievement[] = []
    let visible: readonly VisibleAchievement[] = []
    const announcedIds = new Set<string>()
    let lastKey = 0
    let timer: ReturnType<typeof setTimeout> | undefined

    function showNext(nowMs: number) {
      const [achievement, ...others] = queue
      if (!achievement || (visible.length > 0 && hasSpaceForOneToast())) return
      queue = others
      const isRepeated = announcedIds.has(achievement.id)
      announcedIds.add(achievement.id)
      visible = [...visible, { key: ++lastKey, achievement, shownAtMs: nowMs, isRepeated }].slice(-MAX_VISIBLE)
    }

    function update() {
      clearTimeout(timer)
      const nowMs = performance.now()
      if (isScreenBlocked()) {
        queue = [...visible.map(({ achievement }) => achievement), ...queue]
        visible = []
      } else {
        visible = visible.filter(({ shownAtMs }) => nowMs < shownAtMs + TOAST_LIFETIME_MS)
        showNext(nowMs)
      }
      setShown(visible)
      if (queue.length + visible.length > 0) timer = setTimeout(update, TOAST_GAP_MS)
    }

    const unsubscribe = subscribeAchievementUnlocks((achievement) => {
      queue = [...queue, achievement]
      const lastShownAtMs = visible.at(-1)?.shownAtMs ?? Number.NEGATIVE_INFINITY
      if (performance.now() >= lastShownAtMs + TOAST_GAP_MS) update()
    })
    return () => {
      unsubscribe()
      clearTimeout(timer)
    }
  }, [])

  // The container is also rendered without toasts, because screen readers announce changes only in a live region that
  // already exists.
  return (
    <div className="achievement-toasts" aria-live="polite">
      {shown.map(({ key, achievement, isRepeated }, stackIndex) => (
        <AchievementToast key={key} achievement={achievement} isRepeated={isRepeated} stackIndex={stackIndex} />
      ))}
    </div>
  )
}

type AchievementToastProps = Pick<VisibleAchievement, 'achievement' | 'isRepeated'> & { stackIndex: number }

function AchievementToast({ achievement, isRepeated, stackIndex }: AchievementToastProps) {
  const { id, name, description, tier, glyph } = achievement
  return (
    <div
      className="metal v-sheen achievement-toast"
      style={{ top: stackIndex * 6 }}
      aria-hidden={isRepeated || undefined}
      data-testid="achievement-toast"
      data-achievement-id={id}
      data-tier={tier}
      data-achievement-tier={tier}
    >
      <AchievementMedallion id={`toast-${id}`} tier={tier} glyph={glyph} />
      <div>
        <small>Achievement unlocked</small>
        <strong>{name}</strong>
        <span className="achievement-toast__line">{description}</span>
      </div>
    </div>
  )
}
