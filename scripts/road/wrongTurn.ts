import { posix } from 'node:path'
import { PURE_PLACES, ROOMS } from './rooms'

const LAST_ROOM = ROOMS[ROOMS.length - 1]

/** Returns the layer of a file in `src/`. Files directly in `src/` belong to the last layer. */
function roomOf(file: string): string {
  const [, room, ...rest] = file.split('/')
  return rest.length > 0 ? room : LAST_ROOM
}

const isPure = (file: string) => PURE_PLACES.some((place) => file.startsWith(`src/${place}/`))

const isPage = (file: string) => /^src\/[^/]+\/pages\//.test(file)

/** Returns why a file may not import another file or a package; null if it may. Paths start at the project's root. */
export function wrongTurn(from: string, to: string): string | null {
  const isOwnCode = to.startsWith('src/')
  if (from.startsWith('server/')) {
    const isShared = !isOwnCode || to.startsWith('src/engine/')
    return isShared ? null : 'The server shares only src/engine with the page.'
  }
  const room = roomOf(from)
  if (!ROOMS.includes(room)) return `src/${room} is not a layer yet: add it to the list in scripts/layers/layerList.ts.`
  if (isPure(from) && (isOwnCode ? !isPure(to) : /^react(-dom)?(\/|$)/.test(to)))
    return 'The rules of a game are plain TypeScript and import nothing but rules: no React, no browser.'
  if (!isOwnCode || room === LAST_ROOM) return null
  const isNeighbour = isPage(from) && posix.dirname(from) === posix.dirname(to)
  if (isPage(to) && !isNeighbour) return 'Only src/app opens pages, and lazily.'
  const target = roomOf(to)
  if (isPage(from)) return target === LAST_ROOM ? 'Pages do not know the router.' : null
  return ROOMS.indexOf(target) <= ROOMS.indexOf(room)
    ? null
    : `src/${room} comes before src/${target} in the layers. Pass in what it needs from src/${target} (as a slot, a callback or a root component).`
}
