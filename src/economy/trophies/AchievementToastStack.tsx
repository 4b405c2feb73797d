import { useEffect, useRef, useState } from 'react'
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
  /** True if the toast was shown before and then hidden by a more important element. Screen readers have read it. */
  readonly isRepeated: boolean
}

/**
 * On every page, shows a toast for each new achievement. Toasts wait while a more important element is visible, or while
 * the player uses another tab.
 */
export function AchievementToastStack() {
  const [shown, setShown] = useState<readonly VisibleAchievement[]>([])
  const stack = useRef<{ requeue(achievements: readonly VisibleAchievement[]): void }>(null)

  useEffect(() => {
    const queue: Achievement[] = []
    const visible = new Set<number>()
    const announcedIds = new Set<string>()
    const timers = new Set<ReturnType<typeof setTimeout>>()
    let lastKey = 0
    let isShowing = false

    const runAfter = (delayMs: number, action: () => void) => {
      const timer = setTimeout(() => {
        timers.delete(timer)
        action()
      }, delayMs)
      timers.add(timer)
    }

    function showNext() {
      if (queue.length > 0 && (isScreenBlocked() || (visible.size > 0 && hasSpaceForOneToast()))) {
        isShowing = true
        runAfter(TOAST_GAP_MS, showNext)
        return
      }
      const achievement = queue.shift()
      isShowing = achievement !== undefined
      if (!achievement) return
      const key = ++lastKey
      const isRepeated = announcedIds.has(achievement.id)
      announcedIds.add(achievement.id)
      setShown((toasts) => [...toasts.slice(1 - MAX_VISIBLE), { key, achievement, isRepeated }])
      visible.add(key)
      runAfter(TOAST_LIFETIME_MS, () => {
        visible.delete(key)
        setShown((toasts) => toasts.filter((toast) => toast.key !== key))
      })
      runAfter(TOAST_GAP_MS, showNext)
    }

    stack.current = {
      requeue(hiddenToasts) {
        queue.unshift(...hiddenToasts.map(({ achievement }) => achievement))
        visible.clear()
        setShown([])
        if (!isShowing) showNext()
      },
    }
    const unsubscribe = subscribeAchievementUnlocks((achievement) => {
      queue.push(achievement)
      if (!isShowing) showNext()
    })
    return () => {
      unsubscribe()
      for (const timer of timers) clearTimeout(timer)
    }
  }, [])

  useEffect(() => {
    if (shown.length === 0) return
    const refresh = setInterval(() => {
      if (!isScreenBlocked()) return
      // Stops the interval immediately. Otherwise it could run again before React has rendered, and queue the same
      // toasts twice.
      clearInterval(refresh)
      stack.current?.requeue(shown)
    }, TOAST_GAP_MS)
    return () => clearInterval(refresh)
  }, [shown])

  // The container is also rendered without toasts, because screen readers announce changes only in a live region that
  // already exists.
  return (
    <div className="achievement-toasts" aria-live="polite">
      {shown.map(({ key, ...toast }, stackIndex) => (
        <AchievementToast key={key} {...toast} stackIndex={stackIndex} />
      ))}
    </div>
  )
}

type AchievementToastProps = Omit<VisibleAchievement, 'key'> & { stackIndex: number }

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
