import { isNobodySignedIn } from './accounts/session/isNobodySignedIn'
import './shell/styles/global.css'
import { showFirstScreen } from './app/firstScreen/firstScreen'
import { firstPath, preloadPage } from './app/preloadPage'
import { socketConfigAnswer } from './online/socket/runtimeSocketConfig'
import { keepEarlyEvents } from './shell/device/earlyEvents'

keepEarlyEvents()
const path = firstPath()
// Start-up waits for the answer.
socketConfigAnswer()
showFirstScreen(path).then(async () => {
  // Asking for many files is work, too, and this script has just run.
  await new Promise((resolve) => setTimeout(resolve, 0))
  // Asked for together: the application, and the page that it will open.
  preloadPage(path)?.catch(() => {})
  // The page of somebody who has signed in soon asks the backend.
  if (!isNobodySignedIn()) import('./shell/backend/backendClient').catch(() => {})
  const { startApp } = await import('./app/startup/startApp')
  const root = document.getElementById('root')
  // A task of its own: on a slow phone, loading the code has just taken one.
  if (root) setTimeout(startApp, 0, root)
})
