/** Maximum number of shapes in one layer. Slow phones can paint this many without a visible pause. */
const MAX_SHAPES_PER_LAYER = 100

/** Attributes that affect a group as a whole. A group with one of these attributes cannot be split into two layers. */
const GROUP_EFFECTS = ['opacity', 'filter', 'clip-path', 'mask', 'style']

const countShapes = (element: Element) => element.querySelectorAll('*').length + 1

/**
 * Splits a drawing into layers with a limited number of shapes each. Returns the markup of the layers, without
 * `<defs>`. Painted one after the other, the layers look like the original drawing.
 */
export function splitIntoLayers(drawing: Element): string[] {
  const layers = ['']
  let size = 0

  function add(shape: Element, openingTag: string, closingTag: string) {
    if (shape.tagName === 'defs') return
    const shapeSize = countShapes(shape)
    const isGroup = ['g', 'svg'].includes(shape.tagName) && !GROUP_EFFECTS.some((name) => shape.hasAttribute(name))
    if (shapeSize > MAX_SHAPES_PER_LAYER && isGroup) {
      const end = `</${shape.tagName}>`
      const [start] = (shape.cloneNode() as Element).outerHTML.split(end)
      for (const child of shape.children) add(child, openingTag + start, end + closingTag)
      return
    }
    if (size > 0 && size + shapeSize > MAX_SHAPES_PER_LAYER) {
      layers.push('')
      size = 0
    }
    layers[layers.length - 1] += openingTag + shape.outerHTML + closingTag
    size += shapeSize
  }

  for (const shape of drawing.children) add(shape, '', '')
  return layers
}
