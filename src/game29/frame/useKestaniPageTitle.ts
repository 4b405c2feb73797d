import { useDocumentTitle } from '../../shell/hooks/useDocumentTitle'

/** Returns the browser tab title of a page; for an empty name, the product's title only. */
export const kestaniPageTitle = (page: string) => `Kestani 29${page && ` — ${page}`} · Orvelle Games`

/** Sets the browser tab title of pages without `KestaniHubFrame`, such as sign-in. */
export const useKestaniPageTitle = (page: string | null | undefined) =>
  useDocumentTitle(page == null ? page : kestaniPageTitle(page))
