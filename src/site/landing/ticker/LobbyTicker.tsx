import { useEffect, useMemo, useState } from 'react'
import { formatCount } from '../../../shell/texts/numberTexts'
import { estimateOnlinePlayers } from './estimateOnlinePlayers'
import { buildTickerItems } from './tickerItems'
import './LobbyTicker.css'

const REFRESH_MS = 8000

const jitterOf = (tick: number) => 0.5 * Math.sin(1.317 * tick) + 0.5 * Math.cos(2.103 * tick)

type LobbyTickerProps = { intervalMsOverride?: number; nowIsoOverride?: string }

export function LobbyTicker({ intervalMsOverride = REFRESH_MS, nowIsoOverride }: LobbyTickerProps) {
  const [tick, setTick] = useState(0)
  useEffect(() => {
    const timer = setInterval(() => setTick((count) => count + 1), intervalMsOverride)
    return () => clearInterval(timer)
  }, [intervalMsOverride])

  const nowIso = nowIsoOverride ?? new Date().toISOString()
  const items = useMemo(() => buildTickerItems(nowIso), [nowIso])
  const online = estimateOnlinePlayers(new Date(nowIso).getUTCHours(), jitterOf(tick))

  return (
    <div className="lobby-ticker" data-testid="live-lobby-ticker">
      <div
        className="lobby-ticker-online"
        data-testid="lobby-ticker-online"
        title="An estimate by the hour of the day; players are not counted"
      >
        <i aria-hidden="true" />
        <span>Players online</span>
        <b data-testid="lobby-ticker-online-count">{formatCount(online)}</b>
        <small aria-hidden="true">est.</small>
      </div>
      <div
        className="lobby-ticker-marquee"
        data-testid="lobby-ticker-marquee"
        role="status"
        aria-live="off"
        aria-label="Live tournaments and upcoming events"
      >
        <div className="lobby-ticker-track">
          {[...items, ...items].map(({ key, highlight, text }, place) => (
            <span
              key={`${key}-${place}`}
              className="lobby-ticker-item"
              aria-hidden={place >= items.length || undefined}
            >
              <i aria-hidden="true" />
              <b>{highlight}</b> · {text}
            </span>
          ))}
        </div>
      </div>
    </div>
  )
}
