import './shell/styles/global.css'
import { showFirstScreen } from './app/firstScreen/firstScreen'
import { firstPath, preloadPage } from './app/preloadPage'

const path = firstPath()
// Asked for together: the application, and the page that it will open.
showFirstScreen(path).then(async () => {
  preloadPage(path)?.catch(() => {})
  const { startApp } = await import('./app/startup/startApp')
  const root = document.getElementById('root')
  // A task of its own: on a slow phone, loading the code has just taken one.
  if (root) setTimeout(startApp, 0, root)
})
