import { createStore, useStore } from '../../shell/hooks/store'
import { hasChosenName } from '../session/authUser'
import { useDisplayedUser } from '../session/playerIdentity'

/** False while the question for the public name has to wait, and after the player has closed it. */
export const canAskForName = createStore(true)

/** Returns whether the player is asked for the public name, or will be as soon as the question has loaded. */
export function useIsNameQuestionDue(): boolean {
  const user = useDisplayedUser()
  return useStore(canAskForName) && user !== null && !hasChosenName(user)
}
