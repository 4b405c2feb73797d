import type { ReactNode } from 'react'
import { Eyebrow } from './Eyebrow'
import './layout.css'

type HeroHeadProps = {
  title: ReactNode
  /** The page's bar has the first heading, where its title is written out. */
  level?: 1 | 2 | 3
  eyebrow?: ReactNode
  /** A line of its own below the title, such as the title in another language. */
  subtitle?: ReactNode
  /** What is said in passing: the first to go where a phone has no room. */
  aside?: ReactNode
  align?: 'center' | 'start'
  /** The page has room for it on phones, too: eyebrow, title and subtitle stay below each other. */
  roomy?: boolean
  /** What the player can do here. */
  children?: ReactNode
}

/** How a page begins: what it is called, and what it is for. */
export function HeroHead(props: HeroHeadProps) {
  const { title, level = 2, eyebrow, subtitle, aside, align = 'center', roomy, children } = props
  const Heading = `h${level}` as const
  return (
    <header className="v-hero" data-align={align} data-roomy={roomy || undefined}>
      {eyebrow && <Eyebrow>{eyebrow}</Eyebrow>}
      <Heading className="v-hero-title">{title}</Heading>
      {subtitle && <div className="v-hero-subtitle">{subtitle}</div>}
      {aside && <div className="v-hero-aside">{aside}</div>}
      {children}
    </header>
  )
}
