import { isNobodySignedIn } from './accounts/session/isNobodySignedIn'
import './shell/styles/global.css'
import { showFirstScreen } from './app/firstScreen/firstScreen'
import { firstPath, preloadPage } from './app/preloadPage'
import { socketConfigAnswer } from './online/socket/runtimeSocketConfig'
import { keepEarlyEvents } from './shell/device/earlyEvents'
import { nextTask } from './shell/hooks/moments'

/** A built page runs this script before all of it is here. */
const wholeDocument = () =>
  new Promise((resolve) => {
    if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', resolve, { once: true })
    else resolve(undefined)
  })

keepEarlyEvents()
const path = firstPath()
// Start-up waits for the answer.
socketConfigAnswer()
wholeDocument().then(async () => {
  // Reading the end of the document was work, too.
  await nextTask()
  await showFirstScreen(path)
  // Asking for many files is work, too, and this script has just run.
  await nextTask()
  // The application comes first: what everything stands on then runs as a piece of work of its own.
  const application = import('./app/startup/startApp')
  await nextTask()
  preloadPage(path)?.catch(() => {})
  // The page of somebody who has signed in soon asks the backend.
  if (!isNobodySignedIn()) import('./shell/backend/backendClient').catch(() => {})
  const { startApp } = await application
  const root = document.getElementById('root')
  // A task of its own: on a slow phone, loading the code has just taken one.
  if (root) setTimeout(startApp, 0, root)
})
