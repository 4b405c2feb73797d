/*
 * Starts the page in the browser. Early events are recorded first, then the first screen appears
 * while the styles load. After that the application code and the first page are requested side by
 * side, and `startApp` runs once the code and the styles are there.
 */
import { isSurelySignedOut } from './accounts/session/isSurelySignedOut'
import './shell/styles/global.css'
import { showFirstScreen, whenStylesLoad } from './app/firstScreen/firstScreen'
import { firstUrl, preloadPage } from './app/preloadPage'
import { wakeReactAfterReturn } from './app/startup/wakeReact'
import { recordEarlyEvents } from './shell/device/earlyEvents'
import { downloadWithRetries } from './shell/hooks/scheduling'

recordEarlyEvents()
wakeReactAfterReturn()
const url = firstUrl()
const stylesLoad = whenStylesLoad()
showFirstScreen(url).then(async () => {
  // Not awaited yet, so that the page preload below starts while this download is running.
  const application = downloadWithRetries(() => import('./app/startup/startApp'))
  const firstPage = preloadPage(url.pathname, url.search)
  // Loads the backend client early for signed-in players, because their pages send requests to the backend.
  if (!isSurelySignedOut()) import('./shell/backend/backendClient').catch(() => {})
  const { startApp } = await application
  await stylesLoad
  const root = document.getElementById('root')
  if (root) startApp(root, firstPage)
})
