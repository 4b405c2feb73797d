import { pauseWhenIdle } from '../../shell/motion/idlePage'
import { installFocusHygiene } from './focusHygiene'

/** Startup steps that the first page does not need. They are loaded and run after it has rendered. */
export const STEPS_AFTER_FIRST_PAGE = [pauseWhenIdle, installFocusHygiene]
