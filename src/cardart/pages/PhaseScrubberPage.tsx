/*
 * Shows one preview scene at a time on a stage, with a menu that can be hidden. The page component
 * owns both pieces of state, the selected id and whether the menu is open. The menu holds no
 * state: it receives the current id and reports clicks through a callback, and the new id then
 * selects the scene that is rendered.
 */
import { Fragment, useState } from 'react'
import { Button, ButtonLink } from '../../shell/controls/Button'
import { PreviewStage } from '../tableDesign/PreviewStage'
import { PREVIEW_SCENE_GROUPS, PREVIEW_SCENES } from '../tableDesign/previewScenes'
import './PhaseScrubberPage.css'

/** A page for developers that previews the design of the game table. A menu selects the situation. */
export function PhaseScrubberPage() {
  const [sceneId, setSceneId] = useState(PREVIEW_SCENES[0].id)
  const [isPickerOpen, setPickerOpen] = useState(true)
  // An unknown id falls back to the first scene, so the list must not be empty. The menu gets the
  // id of the scene found here, which keeps the highlighted button and the stage in step. The same
  // id is the key of the fragment, so a switch remounts the content and no state carries over
  // between scenes.
  const scene = PREVIEW_SCENES.find(({ id }) => id === sceneId) ?? PREVIEW_SCENES[0]
  return (
    <>
      <ButtonLink className="psp-float psp-back" to="/lobby" data-testid="v304-back-lobby" aria-label="Back to lobby">
        ← Lobby
      </ButtonLink>
      <Button
        className="psp-float psp-toggle"
        data-testid="v304-scrub-toggle"
        aria-label={isPickerOpen ? 'Hide phase scrubber' : 'Show phase scrubber'}
        aria-expanded={isPickerOpen}
        onClick={() => setPickerOpen(!isPickerOpen)}
      >
        {isPickerOpen ? 'Hide ☰' : 'Scenes ☰'}
      </Button>
      {isPickerOpen && <ScenePicker current={scene.id} onPick={setSceneId} />}
      <PreviewStage>
        <Fragment key={scene.id}>{scene.render()}</Fragment>
      </PreviewStage>
    </>
  )
}

function ScenePicker({ current, onPick }: { current: string; onPick: (id: string) => void }) {
  return (
    <nav className="v-card psp-picker" data-testid="v304-scrub" aria-label="Scenes">
      {PREVIEW_SCENE_GROUPS.map((group) => {
        const scenes = PREVIEW_SCENES.filter((scene) => scene.group === group)
        // A group without scenes gets no heading. A scene whose group is absent from the group
        // list gets no button.
        if (!scenes.length) return null
        return (
          <section key={group}>
            <h2 className="v-note">{group.toUpperCase()}</h2>
            {scenes.map(({ id, label }) => (
              <Button
                key={id}
                tone={id === current ? 'gold' : 'quiet'}
                data-testid={`v304-scrub-${id}`}
                aria-pressed={id === current}
                onClick={() => onPick(id)}
              >
                {label}
              </Button>
            ))}
          </section>
        )
      })}
      <p className="v-note">
        Design-canvas preview · Live game flow at <code>/game</code> is unchanged.
      </p>
    </nav>
  )
}
