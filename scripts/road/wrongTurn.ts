import { posix } from 'node:path'
import { PURE_PLACES, ROOMS } from './rooms'

const LAST_ROOM = ROOMS[ROOMS.length - 1]

/** The room of a file below `src/`; start-up files beside the rooms belong to the last one. */
function roomOf(file: string): string {
  const [, room, ...rest] = file.split('/')
  return rest.length > 0 ? room : LAST_ROOM
}

const isPure = (file: string) => PURE_PLACES.some((place) => file.startsWith(`src/${place}/`))

const isPage = (file: string) => /^src\/[^/]+\/pages\//.test(file)

/** Why a file may not import another one, or a package; null when it may. Paths count from the project's root. */
export function wrongTurn(from: string, to: string): string | null {
  const isOwnCode = to.startsWith('src/')
  if (from.startsWith('server/')) {
    const isShared = !isOwnCode || to.startsWith('src/engine/')
    return isShared ? null : 'The server shares only src/engine with the page.'
  }
  const room = roomOf(from)
  if (!ROOMS.includes(room)) return `src/${room} is no room yet: give it its place in scripts/road/rooms.ts.`
  if (isPure(from) && (isOwnCode ? !isPure(to) : /^react(-dom)?(\/|$)/.test(to)))
    return 'The rules of a game are plain TypeScript and import nothing but rules: no React, no browser.'
  if (!isOwnCode || room === LAST_ROOM) return null
  const isNeighbour = isPage(from) && posix.dirname(from) === posix.dirname(to)
  if (isPage(to) && !isNeighbour) return 'Only src/app opens pages, and lazily.'
  const target = roomOf(to)
  if (isPage(from)) return target === LAST_ROOM ? 'Pages do not know the router.' : null
  return ROOMS.indexOf(target) <= ROOMS.indexOf(room)
    ? null
    : `src/${room} stands before src/${target}. Let src/${target} hand in what is needed (a slot, a callback, a root component).`
}
