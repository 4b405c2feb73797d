/**
 * Loads the style sheets of a lazily loaded component, and then its module. File paths are relative to the site's root.
 */
export type PartLoader = <T>(load: () => Promise<T>, files?: readonly string[], importer?: string) => Promise<T>

const fetched = new Map<string, Promise<void>>()

/** Requests each file once. After a failed download, the next component that needs the file requests it again. */
function fetchOnce(url: string): Promise<void> {
  const earlierFetch = fetched.get(url)
  if (earlierFetch) return earlierFetch
  const request = fetch(url).then(async (response) => {
    if (!response.ok) throw new TypeError(`Failed to fetch ${url}: ${response.status}`)
    await response.arrayBuffer()
  })
  fetched.set(url, request)
  request.catch(() => fetched.delete(url))
  return request
}

/** Whether the page's head has already requested the file. */
const isLoadedByPage = (url: string) => document.querySelector(`link[href="${url}"], script[src="${url}"]`) !== null

const isStyle = (file: string) => file.endsWith('.css')

type ChromiumNavigator = Navigator & { userAgentData?: { brands: { brand: string; version: string }[] } }

/** True in recent Chromium-based browsers, which download a module again after a failed import. */
const canRetryImports = () =>
  (navigator as ChromiumNavigator).userAgentData?.brands.some(
    ({ brand, version }) => brand === 'Chromium' && Number(version) >= 156,
  )

/**
 * Returns a loader that can retry after a failed download. Firefox, Safari and older versions of Chrome cache the
 * failure of a module import until the page is reloaded, so in these browsers all scripts are fetched before the import.
 */
export const fetchBeforeImport =
  (loadPart: PartLoader): PartLoader =>
  async (load, files = [], importer) => {
    // A single script without style sheets needs no preload, because the import itself downloads the script.
    if (canRetryImports()) return loadPart(load, files.length === 1 && !isStyle(files[0]) ? [] : files, importer)
    const scripts = files.filter((file) => !isStyle(file)).map((file) => import.meta.env.BASE_URL + file)
    const styles = loadPart(async () => {}, files.filter(isStyle), importer)
    await Promise.all([styles, ...scripts.filter((url) => !isLoadedByPage(url)).map(fetchOnce)])
    return loadPart(load, files, importer)
  }
