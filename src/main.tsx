import './shell/styles/global.css'
import { startApp } from './app/startup/startApp'

const root = document.getElementById('root')
// A task of its own: on a slow phone, loading the code has just taken one.
if (root) setTimeout(startApp, 0, root)
