/*
 * Gives landing scenes a common frame, with eyebrow, heading and lead above whatever content the
 * caller passes as children. Both element ids are derived from the scene's `id`.
 */
import type { ReactNode } from 'react'
import { Eyebrow } from '../../../shell/controls/Eyebrow'
import type { SceneId } from '../landingScenes'
import './Scene.css'

type SceneProps = {
  id: SceneId
  eyebrow: string
  title: string
  lead: ReactNode
  testId?: string
  children: ReactNode
}

/** A section of the landing page: heading, introduction and content. */
export function Scene({ id, eyebrow, title, lead, testId, children }: SceneProps) {
  // For `how` the heading becomes `how-scene-title` and the section `scene-how`. `aria-labelledby`
  // needs the same heading id, hence the shared constant.
  const titleId = `${id}-scene-title`
  return (
    <section id={`scene-${id}`} className="land-scene" aria-labelledby={titleId} data-testid={testId}>
      <Eyebrow className="land-eyebrow">{eyebrow}</Eyebrow>
      <h2 id={titleId}>{title}</h2>
      <p className="land-lead">{lead}</p>
      {children}
    </section>
  )
}
