import { createRoot } from 'react-dom/client'
import { AppRouter } from './app/AppRouter'
import './shell/global.css'

createRoot(document.getElementById('root')!).render(<AppRouter />)
