/**
 * Loads the style sheets of a lazily loaded component, and then its module. File paths are relative to the site's root.
 */
export type PartLoader = <T>(load: () => Promise<T>, files?: readonly string[], importer?: string) => Promise<T>

const downloads = new Map<string, Promise<unknown>>()

type ChromiumNavigator = Navigator & { userAgentData?: { brands: { brand: string; version: string }[] } }

/** Returns the version of a Chromium-based browser, and undefined in all others. */
const chromiumVersion = () =>
  (navigator as ChromiumNavigator).userAgentData?.brands.find(({ brand }) => brand === 'Chromium')?.version

/**
 * Downloads a script with a preload link. Chromium then imports it from memory. After a `fetch`, it would read the file
 * a second time, which delays cached pages by a third.
 */
function preloadScript(url: string): Promise<unknown> {
  const link = document.createElement('link')
  Object.assign(link, { rel: 'preload', as: 'script', crossOrigin: '', href: url })
  const download = new Promise((resolve, reject) => {
    link.onload = resolve
    link.onerror = () => reject(new TypeError(`Failed to load ${url}`))
  })
  document.head.append(link)
  return download.finally(() => link.remove())
}

async function fetchScript(url: string): Promise<unknown> {
  const response = await fetch(url)
  if (!response.ok) throw new TypeError(`Failed to fetch ${url}: ${response.status}`)
  return response.arrayBuffer()
}

/** Whether the page's head has already requested the file. */
const isLoadedByPage = (url: string) => document.querySelector(`link[href="${url}"], script[src="${url}"]`) !== null

/** Downloads each file once. After a failed download, the next component that needs the file requests it again. */
function downloadOnce(url: string): Promise<unknown> | undefined {
  const earlierDownload = downloads.get(url)
  if (earlierDownload || isLoadedByPage(url)) return earlierDownload
  const download = chromiumVersion() ? preloadScript(url) : fetchScript(url)
  downloads.set(url, download)
  download.catch(() => downloads.delete(url))
  return download
}

const isStyle = (file: string) => file.endsWith('.css')

/** Recent Chromium-based browsers download a module again after a failed import. */
const canRetryImports = () => Number(chromiumVersion()) >= 156

/**
 * Returns a loader that can retry after a failed download. Firefox, Safari and older versions of Chrome cache the
 * failure of a module import until the page is reloaded, so in these browsers all scripts are downloaded before the import.
 */
export const fetchBeforeImport =
  (loadPart: PartLoader): PartLoader =>
  async (load, files = [], importer) => {
    // A single script without style sheets needs no preload, because the import itself downloads the script.
    if (canRetryImports()) return loadPart(load, files.length === 1 && !isStyle(files[0]) ? [] : files, importer)
    const scripts = files.filter((file) => !isStyle(file)).map((file) => import.meta.env.BASE_URL + file)
    const styles = loadPart(async () => {}, files.filter(isStyle), importer)
    await Promise.all([styles, ...scripts.map(downloadOnce)])
    return loadPart(load, files, importer)
  }
