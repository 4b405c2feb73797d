import { type ComponentProps, type MouseEvent, useContext } from 'react'
import { createPath, UNSAFE_NavigationContext as Navigation, resolvePath, type To, useLocation } from 'react-router'
import { confirmBeforeLeaving } from './leaveGuard'

type LinkProps = Omit<ComponentProps<'a'>, 'href'> & {
  to: To
  /** History state for the next page. */
  state?: unknown
  /** If true, the next page replaces the current page's history entry. */
  replace?: boolean
  /** If true, the link reloads the application. */
  reloadDocument?: boolean
}

const isForBrowser = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent) =>
  button !== 0 || metaKey || ctrlKey || shiftKey || altKey

/**
 * A link to another page of the application. It replaces the router's own `Link`, which contains code for data loading
 * and prefetching that no page uses.
 */
export function Link({ to, state, replace, reloadDocument, onClick, ...rest }: LinkProps) {
  const { navigator } = useContext(Navigation)
  const path = createPath(resolvePath(to, useLocation().pathname))
  function follow(event: MouseEvent<HTMLAnchorElement>) {
    onClick?.(event)
    if (event.defaultPrevented || reloadDocument || rest.target || isForBrowser(event)) return
    event.preventDefault()
    if (confirmBeforeLeaving(path)) return
    if (replace) navigator.replace(path, state)
    else navigator.push(path, state)
  }
  return <a {...rest} href={navigator.createHref(path)} onClick={follow} />
}
