import { type ComponentProps, type MouseEvent, useContext } from 'react'
import { createPath, UNSAFE_NavigationContext as Navigation, resolvePath, type To, useLocation } from 'react-router'

type LinkProps = Omit<ComponentProps<'a'>, 'href'> & {
  to: To
  /** What the next page is to know. */
  state?: unknown
  /** The page that stands is not one to come back to. */
  replace?: boolean
  /** Loads the application anew. */
  reloadDocument?: boolean
}

const isForBrowser = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent) =>
  button !== 0 || metaKey || ctrlKey || shiftKey || altKey

/** A way to another page of the application. The router's own asks for data and preloads that no page here has. */
export function Link({ to, state, replace, reloadDocument, onClick, ...rest }: LinkProps) {
  const { navigator } = useContext(Navigation)
  const path = createPath(resolvePath(to, useLocation().pathname))
  function follow(event: MouseEvent<HTMLAnchorElement>) {
    onClick?.(event)
    if (event.defaultPrevented || reloadDocument || rest.target || isForBrowser(event)) return
    event.preventDefault()
    if (replace) navigator.replace(path, state)
    else navigator.push(path, state)
  }
  return <a {...rest} href={navigator.createHref(path)} onClick={follow} />
}
