import type { CDPSession, Page } from '@playwright/test'

type AxTree = Awaited<ReturnType<typeof readTree>>
type AxNode = AxTree[number]

const POLL_MS = 100
/** A screen reader names these areas when the focus enters them. */
const ANNOUNCED_AREAS = ['group', 'region', 'dialog', 'alertdialog', 'menu']
/** Text inside these elements is part of their name. */
const NAMED_LEAVES = ['image', 'timer']

const readTree = async (session: CDPSession) => (await session.send('Accessibility.getFullAXTree')).nodes

const propertyOf = (node: AxNode, name: string): unknown =>
  node.properties?.find((property) => property.name === name)?.value.value
const textOf = (value: AxNode['name']): string => (typeof value?.value === 'string' ? value.value.trim() : '')
const roleOf = (node: AxNode): string => textOf(node.role)

/** A live region with the texts that it contains, by the id of their element. */
interface LiveRegion {
  readonly isAtomic: boolean
  readonly texts: ReadonlyMap<string, string>
}

function readLiveRegions(nodes: AxTree): Map<number, LiveRegion> {
  const byId = new Map(nodes.map((node) => [node.nodeId, node]))
  const regions = new Map<number, LiveRegion & { texts: Map<string, string> }>()
  const visit = (node: AxNode | undefined, parentRegion?: number): void => {
    if (!node) return
    const live = propertyOf(node, 'live')
    let region = parentRegion
    if (!node.ignored && region === undefined && (live === 'polite' || live === 'assertive')) {
      region = node.backendDOMNodeId
      if (region) regions.set(region, { isAtomic: propertyOf(node, 'atomic') === true, texts: new Map() })
    }
    const isLeaf = NAMED_LEAVES.includes(roleOf(node))
    const text = textOf(node.name)
    if (region && !node.ignored && text && (isLeaf || roleOf(node) === 'StaticText'))
      regions.get(region)?.texts.set(`${node.backendDOMNodeId} ${text}`, text)
    if (!isLeaf) for (const child of node.childIds ?? []) visit(byId.get(child), region)
  }
  visit(nodes[0])
  return regions
}

/** Returns the texts that have been added to live regions since the last reading. */
function newTexts(before: Map<number, LiveRegion>, regions: Map<number, LiveRegion>): string[] {
  return [...regions].flatMap(([id, { isAtomic, texts }]) => {
    const added = [...texts].filter(([key]) => !before.get(id)?.texts.has(key)).map(([, text]) => text)
    if (added.length === 0) return []
    return isAtomic ? [[...texts.values()].join(' ')] : added
  })
}

interface FocusedElement {
  readonly name: string
  readonly role: string
  readonly isUnavailable: boolean
  /** The names of the areas that contain the element, from the outside in. An area contains itself. */
  readonly areas: readonly string[]
  readonly description: string
}

function readFocus(nodes: AxTree): FocusedElement | null {
  const byId = new Map(nodes.map((node) => [node.nodeId, node]))
  const focused = nodes.findLast((node) => !node.ignored && propertyOf(node, 'focused') === true)
  if (!focused) return null
  const areas: string[] = []
  for (let id: string | undefined = focused.nodeId; id; id = byId.get(id)?.parentId) {
    const area = byId.get(id)
    if (area && !area.ignored && textOf(area.name) && ANNOUNCED_AREAS.includes(roleOf(area)))
      areas.unshift(textOf(area.name))
  }
  return {
    name: textOf(focused.name),
    role: roleOf(focused),
    isUnavailable: propertyOf(focused, 'disabled') === true,
    areas,
    description: textOf(focused.description),
  }
}

function focusText(before: FocusedElement | null, { name, role, isUnavailable, areas, description }: FocusedElement) {
  const enteredAreas = areas.filter((area) => area !== name && !before?.areas.includes(area))
  return [...enteredAreas, name, role, isUnavailable && 'unavailable', description].filter(Boolean).join(', ')
}

/**
 * Reads the browser's accessibility tree like a screen reader, and records what it would speak: the focused element
 * after every change of the focus, marked with "►", and the texts that are added to live regions.
 */
export async function startScreenReader(page: Page) {
  const session = await page.context().newCDPSession(page)
  await session.send('Accessibility.enable')
  const spoken: string[] = []
  let focused: FocusedElement | null = null
  let isRunning = true
  const listen = async () => {
    let regions: Map<number, LiveRegion> | null = null
    while (isRunning) {
      // The tree cannot be read while the browser opens another page.
      const nodes = await readTree(session).catch(() => null)
      const nextFocused = nodes && readFocus(nodes)
      if (nextFocused && JSON.stringify(nextFocused) !== JSON.stringify(focused)) {
        spoken.push(`► ${focusText(focused, nextFocused)}`)
        focused = nextFocused
      }
      if (nodes) {
        const nextRegions = readLiveRegions(nodes)
        if (regions) spoken.push(...newTexts(regions, nextRegions))
        // The tree of a busy page can lack a region for a moment. Its texts are not new when it returns.
        regions = new Map([...(regions ?? []), ...nextRegions])
      }
      await new Promise((resolve) => setTimeout(resolve, POLL_MS))
    }
  }
  const listening = listen()
  return {
    spoken,
    focused: () => focused,
    /** Presses the focused element. Screen readers do this with the events of a mouse that has not moved. */
    press: () =>
      page.evaluate(() => {
        const element = document.activeElement
        const options = { bubbles: true, cancelable: true, detail: 1 }
        for (const type of ['pointerdown', 'mousedown', 'pointerup', 'mouseup', 'click']) {
          const Event = type.startsWith('pointer') ? PointerEvent : MouseEvent
          element?.dispatchEvent(new Event(type, { ...options, pointerType: 'mouse' }))
        }
      }),
    async stop() {
      isRunning = false
      await listening
    },
  }
}
