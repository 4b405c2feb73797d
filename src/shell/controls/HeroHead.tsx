import type { ReactNode } from 'react'
import { Eyebrow } from './Eyebrow'
import './layout.css'

type HeroHeadProps = {
  title: ReactNode
  /** Heading level. Default 2, because the page's top bar contains the level 1 heading. */
  level?: 1 | 2 | 3
  eyebrow?: ReactNode
  /** A separate line below the title, such as the title in another language. */
  subtitle?: ReactNode
  /** An optional remark, which is hidden on small screens. */
  aside?: ReactNode
  align?: 'center' | 'start'
  /** Keeps eyebrow, title and subtitle on separate lines on phones, too. */
  roomy?: boolean
  /** The page's main actions. */
  children?: ReactNode
}

/** The header inside a page: its title and a short introduction. */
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
