import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { ownerId, useWhoPlays } from '../../accounts/session/whoPlays'
import { Button } from '../../shell/controls/Button'

/**
 * Maximum time between a click and its action. Afterwards the action does not run, because the player may have given
 * up.
 */
const PATIENCE_MS = 10_000

type DealButtonProps = Omit<ComponentProps<typeof Button>, 'onClick'> & { onClick: () => void | Promise<void> }

/**
 * Button for purchases, registrations and claims. If the player's identity is not known yet, the action waits for it,
 * and runs only if the expected account is confirmed in time.
 */
export function DealButton({ onClick, busy, children, ...look }: DealButtonProps) {
  const who = useWhoPlays()
  const here = ownerId(who)
  const [waitsFor, setWaitsFor] = useState<{ account: string | null } | null>(null)
  const [isUnanswered, setUnanswered] = useState(false)
  const [isDealing, setDealing] = useState(false)
  const deal = useRef(() => {})
  deal.current = () => {
    const done = onClick()
    if (!(done instanceof Promise)) return
    setDealing(true)
    void done.finally(() => setDealing(false))
  }
  const isKnown = who.kind !== 'unknown'

  useEffect(() => {
    if (!waitsFor) return
    if (!isKnown) {
      const timer = setTimeout(() => {
        setWaitsFor(null)
        setUnanswered(true)
      }, PATIENCE_MS)
      return () => clearTimeout(timer)
    }
    setWaitsFor(null)
    if (waitsFor.account === here) deal.current()
  }, [isKnown, waitsFor, here])

  return (
    <Button
      {...look}
      busy={busy || isDealing || waitsFor !== null}
      onClick={() => (isKnown ? deal.current() : setWaitsFor({ account: here }))}
    >
      {waitsFor ? 'One moment…' : isUnanswered && !isKnown ? 'No answer. Try again' : children}
    </Button>
  )
}
