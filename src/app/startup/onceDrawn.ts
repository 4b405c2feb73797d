import { keepPageHistory } from '../../shell/history/pageHistory'
import { restWhenLeft } from '../../shell/motion/restingPage'

/** What begins once the first page stands on the screen. */
export function onceDrawn(): void {
  keepPageHistory()
  restWhenLeft()
}
