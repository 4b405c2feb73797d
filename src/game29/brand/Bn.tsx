import type { ReactNode } from 'react'
import './bengaliFace.css'
import './Bn.css'

type BnProps = { as?: 'span' | 'p' | 'div' | 'h2' | 'h3'; className?: string; children: ReactNode }

/** Bengali text, with a font that contains its letters and a `lang` attribute for screen readers. */
export function Bn({ as: Line = 'span', className, children }: BnProps) {
  return (
    <Line lang="bn" className={className ? `bn ${className}` : 'bn'}>
      {children}
    </Line>
  )
}

const BENGALI_TEXT = /([\u0980-\u09ff][\u0964\u0965\u0980-\u09ff\s]*[\u0964\u0965\u0980-\u09ff])/

/** Wraps the Bengali parts of a mixed text in `Bn`. */
export const withBengaliSpans = (text: string): ReactNode =>
  text.split(BENGALI_TEXT).map((run, index) => (index % 2 ? <Bn key={run}>{run}</Bn> : run))
