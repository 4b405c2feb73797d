import { useEffect, useState } from 'react'

/** Returns a local URL for a file while the component is mounted. `failed` is true if the browser cannot create one. */
export function useObjectUrl(file: File): { url: string; failed: boolean } {
  const [objectUrl, setObjectUrl] = useState({ url: '', failed: false })
  useEffect(() => {
    let url = ''
    try {
      url = URL.createObjectURL(file)
    } catch {
      // `url` stays empty, and the hook returns `failed`.
    }
    setObjectUrl({ url, failed: !url })
    return () => URL.revokeObjectURL(url)
  }, [file])
  return objectUrl
}
