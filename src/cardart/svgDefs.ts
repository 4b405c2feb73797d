/**
 * Prefix of the ids of the SVG elements that contain the gradients, patterns, clip paths and filters of all cards. Each
 * of these elements is added to the page only once, so that forty cards do not contain forty copies of it.
 */
const DEFS_ID_PREFIX = 'card-paints'

type GradientStop = readonly [percent: number, colour: string, opacity?: number]

export function linearGradient(
  id: string,
  stops: readonly GradientStop[],
  direction = 'x1="0" y1="0" x2="0" y2="1"',
): string {
  return `<linearGradient id="${id}" ${direction}>${stops.map(stopMarkup).join('')}</linearGradient>`
}

export function radialGradient(id: string, cx: number, cy: number, r: number, stops: readonly GradientStop[]): string {
  return `<radialGradient id="${id}" cx="${cx}%" cy="${cy}%" r="${r}%">${stops.map(stopMarkup).join('')}</radialGradient>`
}

/** Returns the fabric pattern of card backs and medallions: two lens shapes and a dot on a rotated tile. */
export function damaskPattern(id: string, colour: string, lensOpacity: number, dotRadius: number, dotOpacity: number) {
  const lenses = 'M28 8C12 16 12 24 28 32C44 24 44 16 28 8ZM28 32C12 40 12 48 28 56C44 48 44 40 28 32Z'
  return (
    `<pattern id="${id}" width="56" height="56" patternUnits="userSpaceOnUse" patternTransform="rotate(45)">` +
    `<path d="${lenses}" fill="none" stroke="${colour}" stroke-width="0.6" opacity="${lensOpacity}"/>` +
    `<circle cx="28" cy="28" r="${dotRadius}" fill="${colour}" opacity="${dotOpacity}"/></pattern>`
  )
}

function stopMarkup([percent, colour, opacity]: GradientStop): string {
  return `<stop offset="${percent}%" stop-color="${colour}"${opacity === undefined ? '' : ` stop-opacity="${opacity}"`}/>`
}

/**
 * Returns the SVG definitions that the markup refers to, from the page and from `drawing`. An exported image needs its
 * own copies of them.
 */
export function referencedDefs(markup: string, drawing?: Element): string {
  const ownDefs = drawing?.querySelectorAll('defs > *') ?? []
  const defs = [...document.querySelectorAll(`[id^="${DEFS_ID_PREFIX}-"] defs > *`), ...ownDefs]
  const used = new Set<Element>()
  function use(text: string) {
    for (const fill of defs) {
      if (used.has(fill) || !text.includes(`#${fill.id}`)) continue
      used.add(fill)
      // A pattern can refer to a gradient, so the definition itself is searched for references, too.
      use(fill.outerHTML)
    }
  }
  use(markup)
  return [...used].map((fill) => fill.outerHTML).join('')
}

/**
 * Adds a named set of SVG definitions to the page, unless the page already contains it. Must be called before the
 * browser paints, for example in a layout effect.
 */
export function installSvgDefs(name: string, markup: () => string): void {
  const id = `${DEFS_ID_PREFIX}-${name}`
  if (document.getElementById(id)) return
  const svg = document.createElementNS('http://www.w3.org/2000/svg', 'svg')
  svg.id = id
  svg.setAttribute('width', '0')
  svg.setAttribute('height', '0')
  svg.setAttribute('aria-hidden', 'true')
  // With `display: none`, browsers would ignore the definitions.
  svg.setAttribute('style', 'position:absolute;pointer-events:none')
  svg.innerHTML = `<defs>${markup()}</defs>`
  document.body.append(svg)
}
