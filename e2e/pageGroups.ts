import { KESTANI_PAGES, MAIN_PAGES } from '../src/app/pages'
import { NEWS_POSTS } from '../src/learn/news/newsPosts'

const GROUP_COUNT = 4

/** Splits the pages into groups, so that several browsers can test them in parallel. */
export function pageGroups() {
  const addresses = Object.keys({ ...MAIN_PAGES, ...KESTANI_PAGES }).map((path) =>
    path.replace(':slug', NEWS_POSTS[0].slug).replace(/:\w+/, 'ABC123'),
  )
  return Array.from({ length: GROUP_COUNT }, (_, part) => ({
    name: `part ${part + 1} of ${GROUP_COUNT}`,
    addresses: addresses.filter((_, index) => index % GROUP_COUNT === part),
  }))
}
