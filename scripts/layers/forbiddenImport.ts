import { posix } from 'node:path'
import { LAYERS, PURE_FOLDERS } from './layerList'

const LAST_LAYER = LAYERS[LAYERS.length - 1]

/** Returns the layer of a file in `src/`. Files directly in `src/` belong to the last layer. */
function layerOf(file: string): string {
  const [, room, ...rest] = file.split('/')
  return rest.length > 0 ? room : LAST_LAYER
}

const isPure = (file: string) => PURE_FOLDERS.some((folder) => file.startsWith(`src/${folder}/`))

const isPage = (file: string) => /^src\/[^/]+\/pages\//.test(file)

/** Returns why a file may not import another file or a package; null if it may. Paths start at the project's root. */
export function forbiddenImport(from: string, to: string): string | null {
  const isOwnCode = to.startsWith('src/')
  if (from.startsWith('server/')) {
    const isShared = !isOwnCode || to.startsWith('src/engine/')
    return isShared ? null : 'The server shares only src/engine with the page.'
  }
  const room = layerOf(from)
  if (!LAYERS.includes(room))
    return `src/${room} is not a layer yet: add it to the list in scripts/layers/layerList.ts.`
  if (isPure(from) && (isOwnCode ? !isPure(to) : /^react(-dom)?(\/|$)/.test(to)))
    return 'The rules of a game are plain TypeScript and import nothing but rules: no React, no browser.'
  if (!isOwnCode || room === LAST_LAYER) return null
  const isNeighbour = isPage(from) && posix.dirname(from) === posix.dirname(to)
  if (isPage(to) && !isNeighbour) return 'Only src/app opens pages, and lazily.'
  const target = layerOf(to)
  if (isPage(from)) return target === LAST_LAYER ? 'Pages do not know the router.' : null
  return LAYERS.indexOf(target) <= LAYERS.indexOf(room)
    ? null
    : `src/${room} comes before src/${target} in the layers. Pass in what it needs from src/${target} (as a slot, a callback or a root component).`
}
