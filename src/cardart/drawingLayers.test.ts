// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { splitIntoLayers } from './drawingLayers'
import { CARD_FACE_SVGS } from './faces/cardFaceSvgs'

/**
 * The outer group stands for the drawing itself: the splitter reads only its children, so this
 * group does not appear in the layers.
 */
const drawingOf = (markup: string) => {
  const host = document.createElement('div')
  host.innerHTML = `<svg><g>${markup}</g></svg>`
  return host.querySelector('svg > g') as Element
}

/** Returns the markup of each shape, preceded by that of all groups that contain it, in paint order. */
const shapesIn = (drawing: Element) =>
  [...drawing.querySelectorAll(':not(g, svg)')]
    .filter((shape) => !shape.closest('defs'))
    .map((shape) => {
      let markup = shape.outerHTML
      // Climbs from the innermost group outwards and puts each tag in front, so the outermost
      // comes first. The shallow clone keeps attributes but no children, so a group that was split
      // still compares equal.
      for (let group = shape.parentElement; group && group !== drawing; group = group.parentElement)
        markup = `${(group.cloneNode() as Element).outerHTML} ${markup}`
      return markup
    })

test('a court card is split into small layers that contain the same shapes in the same order', () => {
  const layers = splitIntoLayers(drawingOf(CARD_FACE_SVGS.KS))
  expect(layers.length).toBeGreaterThan(1)
  for (const layer of layers) expect(shapesIn(drawingOf(layer)).length).toBeLessThanOrEqual(100)
  expect(layers.flatMap((layer) => shapesIn(drawingOf(layer)))).toEqual(shapesIn(drawingOf(CARD_FACE_SVGS.KS)))
})

test('a group with an opacity is not split', () => {
  // With its 150 paths the group counts as 151 shapes, above the limit of 100. With an opacity it
  // stays whole, because overlapping paths in separate layers would show through each other; with
  // a fill it becomes layers of 100 and 50.
  const group = (attribute: string) => `<g ${attribute}>${'<path d="M0 0"></path>'.repeat(150)}</g>`
  expect(splitIntoLayers(drawingOf(group('opacity="0.5"')))).toHaveLength(1)
  expect(splitIntoLayers(drawingOf(group('fill="red"')))).toHaveLength(2)
})
