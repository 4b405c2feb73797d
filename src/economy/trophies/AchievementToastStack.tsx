import { useEffect, useRef, useState } from 'react'
import { type Achievement, subscribeAchievementUnlocks } from '../../accounts/career/achievements'
import { AchievementMedallion } from '../../accounts/tiers/AchievementMedallion'
import '../../accounts/tiers/metals.css'
import { matchesMedia } from '../../shell/hooks/useMediaQuery'
import './AchievementToastStack.css'

const MOST_VISIBLE = 3
/** A phone has room for one beside its cards: the others of a burst follow it. */
const isRoomForOne = () => matchesMedia('(max-height: 560px)')
const LIFETIME_MS = 5200
/** Between one toast and the next, so that each of a burst is seen to arrive. */
const GAP_MS = 200

/** What wants the player's eyes and an answer: the result of a hand, a promotion, a question, a tip for the first match. */
const BEFORE_THEM = '.pt-scorecard, .tier-promotion, dialog[open], .match-coach'
const isAwaited = () => document.querySelector(BEFORE_THEM) !== null

type ShownAchievement = { readonly key: number; readonly achievement: Achievement }

/** Celebrates each achievement at the top of whichever page is open, and waits where it would cover something needed. */
export function AchievementToastStack() {
  const [shown, setShown] = useState<readonly ShownAchievement[]>([])
  const stack = useRef<{ putBack(achievements: readonly ShownAchievement[]): void }>(null)

  useEffect(() => {
    const queue: Achievement[] = []
    const visible = new Set<number>()
    const timers = new Set<ReturnType<typeof setTimeout>>()
    let lastKey = 0
    let isShowing = false

    const after = (delayMs: number, action: () => void) => {
      const timer = setTimeout(() => {
        timers.delete(timer)
        action()
      }, delayMs)
      timers.add(timer)
    }

    function showNext() {
      if (queue.length > 0 && (isAwaited() || (visible.size > 0 && isRoomForOne()))) {
        isShowing = true
        after(GAP_MS, showNext)
        return
      }
      const achievement = queue.shift()
      isShowing = achievement !== undefined
      if (!achievement) return
      const key = ++lastKey
      setShown((toasts) => [...toasts.slice(1 - MOST_VISIBLE), { key, achievement }])
      visible.add(key)
      after(LIFETIME_MS, () => {
        visible.delete(key)
        setShown((toasts) => toasts.filter((toast) => toast.key !== key))
      })
      after(GAP_MS, showNext)
    }

    stack.current = {
      putBack(early) {
        queue.unshift(...early.map(({ achievement }) => achievement))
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
    const look = setInterval(() => {
      if (!isAwaited()) return
      // Once: it may look again before the page has been drawn without them.
      clearInterval(look)
      stack.current?.putBack(shown)
    }, GAP_MS)
    return () => clearInterval(look)
  }, [shown])

  // There also while it is empty: screen readers only follow a region that they know.
  return (
    <div className="achievement-toasts" aria-live="polite" aria-atomic="true">
      {shown.map(({ key, achievement }, stackIndex) => (
        <AchievementToast key={key} achievement={achievement} stackIndex={stackIndex} />
      ))}
    </div>
  )
}

type AchievementToastProps = { achievement: Achievement; stackIndex: number }

function AchievementToast({ achievement, stackIndex }: AchievementToastProps) {
  const { id, name, description, tier, glyph } = achievement
  return (
    <div
      className="metal v-sheen achievement-toast"
      style={{ top: stackIndex * 6 }}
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
