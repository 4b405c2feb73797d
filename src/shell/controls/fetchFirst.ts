/** How a build loads a part: asks for its style sheets, then imports it. Files are named from the root of the site. */
export type PartLoader = <T>(load: () => Promise<T>, files?: readonly string[], importer?: string) => Promise<T>

const fetched = new Map<string, Promise<void>>()

/** A file that did not arrive is requested again by the next part that needs it. */
function fetchOnce(url: string): Promise<void> {
  const known = fetched.get(url)
  if (known) return known
  const arrival = fetch(url).then(async (response) => {
    if (!response.ok) throw new TypeError(`Failed to fetch ${url}: ${response.status}`)
    await response.arrayBuffer()
  })
  fetched.set(url, arrival)
  arrival.catch(() => fetched.delete(url))
  return arrival
}

/** Whether the page itself has requested it, in its head. */
const isInHead = (url: string) => document.querySelector(`link[href="${url}"], script[src="${url}"]`) !== null

/**
 * Firefox and Safari remember a module that failed to load until the page is reloaded. So the scripts of a part are
 * fetched before they are imported: as long as one is missing, the browser has nothing to remember, and another try
 * really requests it.
 */
export const fetchFirst =
  (loadPart: PartLoader): PartLoader =>
  async (load, files = [], importer) => {
    const isStyle = (file: string) => file.endsWith('.css')
    const scripts = files.filter((file) => !isStyle(file)).map((file) => import.meta.env.BASE_URL + file)
    const styles = loadPart(async () => {}, files.filter(isStyle), importer)
    await Promise.all([styles, ...scripts.filter((url) => !isInHead(url)).map(fetchOnce)])
    return loadPart(load, files, importer)
  }
