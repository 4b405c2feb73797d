import type { ReactNode } from 'react'
import type { SceneId } from '../landingScenes'
import './Scene.css'

type SceneProps = {
  id: SceneId
  eyebrow: string
  title: string
  lead: ReactNode
  className?: string
  children: ReactNode
}

/** One screen of the page: what it is about in three lines, and then the thing itself. */
export function Scene({ id, eyebrow, title, lead, className, children }: SceneProps) {
  const titleId = `${id}-scene-title`
  return (
    <section
      id={`scene-${id}`}
      className={className ? `land-scene ${className}` : 'land-scene'}
      aria-labelledby={titleId}
    >
      <p className="land-eyebrow">{eyebrow}</p>
      <h2 id={titleId}>{title}</h2>
      <p className="land-lead">{lead}</p>
      {children}
    </section>
  )
}
