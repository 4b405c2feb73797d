import { useSyncExternalStore } from 'react'

/** How much larger than its design the table is drawn. It is laid out afresh for each screen; small phones get it a little smaller. */
function tableZoom(width: number, height: number): number {
  const grown = Math.min(width / 800, height / 440)
  return grown >= 1 ? grown : Math.min(1, width / 640, height / 340)
}

function subscribe(listener: () => void) {
  window.addEventListener('resize', listener)
  return () => window.removeEventListener('resize', listener)
}

const read = () => Math.round(tableZoom(window.innerWidth, window.innerHeight) * 100) / 100

export const useTableZoom = () => useSyncExternalStore(subscribe, read)
