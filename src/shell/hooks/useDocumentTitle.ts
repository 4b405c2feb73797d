import { useEffect } from 'react'

/** Sets the title of the browser tab, which stays until another page sets its own. Without a title nothing changes. */
export function useDocumentTitle(title: string | null | undefined) {
  useEffect(() => {
    if (title != null) document.title = title
  }, [title])
}
