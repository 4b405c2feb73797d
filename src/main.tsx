import './shell/global.css'
import { startApp } from './app/startup/startApp'

const root = document.getElementById('root')
if (root) startApp(root)
