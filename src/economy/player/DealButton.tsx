import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { ownerId, useWhoPlays } from '../../accounts/session/whoPlays'
import { Button } from '../../shell/controls/Button'

type DealButtonProps = Omit<ComponentProps<typeof Button>, 'onClick'> & { onClick: () => void | Promise<void> }

/**
 * A button that sells, books or grants something. Pressed before it is known who plays, it waits, and goes on by itself
 * for the account that was expected.
 */
export function DealButton({ onClick, busy, children, ...look }: DealButtonProps) {
  const who = useWhoPlays()
  const here = ownerId(who)
  const [waitsFor, setWaitsFor] = useState<{ account: string | null } | null>(null)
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
    if (!isKnown || !waitsFor) return
    setWaitsFor(null)
    if (waitsFor.account === here) deal.current()
  }, [isKnown, waitsFor, here])

  return (
    <Button
      {...look}
      busy={busy || isDealing || waitsFor !== null}
      onClick={() => (isKnown ? deal.current() : setWaitsFor({ account: here }))}
    >
      {waitsFor ? 'One moment…' : children}
    </Button>
  )
}
