/**
 * Loads the style sheets of a lazily loaded component, and then its module. File paths are relative to the site's root.
 */
export type PartLoader = <T>(load: () => Promise<T>, files?: readonly string[], importer?: string) => Promise<T>

declare global {
  interface Window {
    /** Downloads a script before its import. Defined in index.html, which also loads the main script with it. */
    downloadScript: (url: string) => Promise<unknown>
  }
}

const isStyle = (file: string) => file.endsWith('.css')

/** Returns a loader that can be called again after a failed download, because it imports only downloaded scripts. */
export const fetchBeforeImport =
  (loadPart: PartLoader): PartLoader =>
  async (load, files = [], importer) => {
    const scripts = files.filter((file) => !isStyle(file)).map((file) => import.meta.env.BASE_URL + file)
    const styles = loadPart(async () => {}, files.filter(isStyle), importer)
    await Promise.all([styles, ...scripts.map((script) => window.downloadScript(script))])
    return load()
  }
