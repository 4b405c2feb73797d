/** Where a press reaches a card, in artboard units from the fan's top left corner. */
export interface HitStrip {
  readonly id: string
  readonly leftPx: number
  readonly widthPx: number
  readonly topPx: number
  readonly heightPx: number
}

type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

/** In screen pixels. */
const OUTER_REACH = 24
const VERTICAL_REACH = 6

/** Cards of a fan lie over each other: each gets the strip from halfway to its neighbours, over the full height. */
export function hitStrips(cards: readonly { id: string; box: Box }[], fan: Box, scale: number): HitStrip[] {
  const placed = cards
    .filter(({ box }) => box.width > 0 && box.height > 0)
    .map(({ id, box }) => ({ id, centre: box.left + box.width / 2, top: box.top, bottom: box.top + box.height }))
    .sort((first, second) => first.centre - second.centre)
  const top = Math.min(...placed.map((card) => card.top)) - VERTICAL_REACH
  const bottom = Math.max(...placed.map((card) => card.bottom)) + VERTICAL_REACH
  return placed.map(({ id, centre }, i) => {
    const before = placed[i - 1]
    const after = placed[i + 1]
    const left = before ? (before.centre + centre) / 2 : centre - OUTER_REACH
    const right = after ? (centre + after.centre) / 2 : centre + OUTER_REACH
    return {
      id,
      leftPx: (left - fan.left) / scale,
      widthPx: (right - left) / scale,
      topPx: (top - fan.top) / scale,
      heightPx: (bottom - top) / scale,
    }
  })
}
