/*
 * Frames a landing scene with a title, its Bengali line and the given content, and derives the DOM
 * ids and the test id from one scene id.
 */
import type { ReactNode } from 'react'
import { Bn } from '../../game29/brand/Bn'
import type { KestaniSceneId } from './scrollToScene'
import './KestaniScene.css'

type KestaniSceneProps = { id: KestaniSceneId; title: string; bengali: string; children: ReactNode }

export function KestaniScene({ id, title, bengali, children }: KestaniSceneProps) {
  // For 'how' the section becomes `k29-scene-how`, which scrollToScene looks up, and the heading
  // `k29-scene-how-title`, from which the section takes its accessible name.
  const headingId = `k29-scene-${id}-title`
  return (
    <section
      id={`k29-scene-${id}`}
      className="k29-land-scene"
      aria-labelledby={headingId}
      data-testid={`kestani29-scene-${id}`}
    >
      <header className="k29-land-head">
        <h2 id={headingId}>{title}</h2>
        <Bn as="p">{bengali}</Bn>
      </header>
      {children}
    </section>
  )
}

/** Converts a title to the form used in test ids. */
export const slugOf = (title: string) => title.toLowerCase().replace(/\s+/g, '-')
