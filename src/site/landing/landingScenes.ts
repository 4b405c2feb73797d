import { scrollBelowHeader } from './scrollBelowHeader'

/** One section of the landing page. The section's element has the id `scene-` followed by this id. */
export type LandingScene = { readonly id: string; readonly label: string }

export const LANDING_SCENES = [
  { id: 'hero', label: 'Hero' },
  { id: 'preview', label: 'Preview' },
  { id: 'getapp', label: 'Get App' },
  { id: 'how', label: 'How' },
  { id: 'modes', label: 'Modes' },
  { id: 'friends', label: 'Friends' },
  { id: 'tournaments', label: 'Tournaments' },
  { id: 'events', label: 'Events' },
  { id: 'progression', label: 'Progression' },
  { id: 'why', label: 'Why' },
  { id: 'cta', label: 'Play' },
] as const satisfies readonly LandingScene[]

/** Sections that the header links to on wide screens. */
export const LANDING_NAV_TAB_IDS: readonly string[] = ['how', 'modes', 'tournaments', 'progression', 'getapp']

export type SceneId = (typeof LANDING_SCENES)[number]['id']

export const sceneIndex = (id: SceneId) => LANDING_SCENES.findIndex((scene) => scene.id === id)

export const sceneElement = (scene: LandingScene) => document.getElementById(`scene-${scene.id}`)

export function scrollToLandingScene(index: number): void {
  const scene = LANDING_SCENES[index]
  if (scene) scrollBelowHeader(sceneElement(scene))
}
