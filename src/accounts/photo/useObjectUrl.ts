import { useEffect, useState } from 'react'

/** A local address of the file while it is shown. `failed`: none can be made. */
export function useObjectUrl(file: File): { url: string; failed: boolean } {
  const [made, setMade] = useState({ url: '', failed: false })
  useEffect(() => {
    let url = ''
    try {
      url = URL.createObjectURL(file)
    } catch {
      // told below
    }
    setMade({ url, failed: !url })
    return () => URL.revokeObjectURL(url)
  }, [file])
  return made
}
