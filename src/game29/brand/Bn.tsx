import type { ReactNode } from 'react'
import './bengaliFace.css'
import './Bn.css'

type BnProps = { as?: 'span' | 'p' | 'div' | 'h2' | 'h3'; className?: string; children: ReactNode }

/** Bengali words, in the face that draws them on every device and in the voice that reads them. */
export function Bn({ as: Line = 'span', className, children }: BnProps) {
  return (
    <Line lang="bn" className={className ? `bn ${className}` : 'bn'}>
      {children}
    </Line>
  )
}

const BENGALI_RUN = /([\u0980-\u09ff][\u0964\u0965\u0980-\u09ff\s]*[\u0964\u0965\u0980-\u09ff])/

/** Marks the Bengali words of a text in two languages. */
export const markBengali = (text: string): ReactNode =>
  text.split(BENGALI_RUN).map((run, place) => (place % 2 ? <Bn key={run}>{run}</Bn> : run))
