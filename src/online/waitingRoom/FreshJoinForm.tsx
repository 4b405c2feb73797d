/*
 * Asks for a display name and passes both typing and submitting on to the `join` object of the
 * caller. The form keeps no state itself: the name, the placeholder and whether joining is
 * possible are read from `join`.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'
import { LONGEST_NAME, type useFreshJoin } from './useFreshJoin'

/** Lets a player without a seat enter a name and join. `alternative` is the button beside "Join". */
export function FreshJoinForm({ join, otherWay }: { join: ReturnType<typeof useFreshJoin>; otherWay: ReactNode }) {
  return (
    <form
      onSubmit={(event) => {
        // Without this, the browser would submit the form itself and reload the page.
        event.preventDefault()
        join.join()
      }}
    >
      <Field
        label="Display name"
        maxLength={LONGEST_NAME}
        placeholder={join.defaultName}
        autoComplete="nickname"
        value={join.name}
        data-testid="private-room-fresh-join-name"
        onChange={({ target }) => join.setName(target.value)}
      />
      <div className="v-ways">
        <Button type="submit" tone="gold" disabled={!join.isReady} data-testid="private-room-fresh-join-action">
          Join Room
        </Button>
        {otherWay}
      </div>
    </form>
  )
}
