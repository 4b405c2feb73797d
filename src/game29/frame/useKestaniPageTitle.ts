import { useDocumentTitle } from '../../shell/hooks/useDocumentTitle'

/** The tab's name of a page of 29; with an empty name it is the product's alone. */
export const kestaniPageTitle = (page: string) => `Kestani 29${page && ` — ${page}`} · Orvelle Games`

/** Names pages outside the frame: sign-in, guest play. The frame names its own by a table. */
export const useKestaniPageTitle = (page: string | null | undefined) =>
  useDocumentTitle(page == null ? page : kestaniPageTitle(page))
