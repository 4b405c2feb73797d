import { useEffect } from 'react'

/** Names the browser's tab; it keeps the name until another page gives its own. Without a title nothing changes. */
export function useDocumentTitle(title: string | null | undefined) {
  useEffect(() => {
    if (title != null) document.title = title
  }, [title])
}
