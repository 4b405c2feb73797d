/*
 * Renders a controlled name field and a submit button on top of the `join` object, which owns the
 * name and decides through `isReady` when the button works. The parent supplies the second button,
 * so the same form serves several banners.
 */
import type { ReactNode } from 'react'
import { Button } from '../../shell/controls/Button'
import { Field } from '../../shell/controls/Field'
import { MAX_NAME_LENGTH, type useJoinForm } from './useJoinForm'

/** Lets a player without a seat enter a name and join. `alternative` is the button beside "Join". */
export function JoinForm({ join, alternative }: { join: ReturnType<typeof useJoinForm>; alternative: ReactNode }) {
  return (
    <form
      onSubmit={(event) => {
        // Stops the browser's own submit, which would load the page anew and drop the state held
        // in memory.
        event.preventDefault()
        join.join()
      }}
    >
      <Field
        label="Display name"
        maxLength={MAX_NAME_LENGTH}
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
        {alternative}
      </div>
    </form>
  )
}
