import type { ReactNode } from 'react'
import { Card } from '../../shell/controls/Card'
import { Eyebrow } from '../../shell/controls/Eyebrow'
import { useTestId } from '../../shell/product/testIds'
import './WheelPanel.css'

type WheelPanelProps = {
  /** A `SpinningWheel`, shown as a still preview. */
  wheel: ReactNode
  eyebrow: ReactNode
  title: ReactNode
  description: ReactNode
  /** Buttons for today's spin. */
  children?: ReactNode
}

/** The wheel with a text beside it. The parent element needs the class `wheel-frame`. */
export function WheelPanel({ wheel, eyebrow, title, description, children }: WheelPanelProps) {
  const testId = useTestId()
  return (
    <Card className="wheel-panel" data-testid={testId('daily-wheel-chamber')}>
      {wheel}
      <div className="wheel-words">
        <Eyebrow className="wheel-eyebrow">{eyebrow}</Eyebrow>
        <h2 className="v-heading" data-testid={testId('daily-wheel-headline')}>
          {title}
        </h2>
        <p>{description}</p>
        {children}
      </div>
    </Card>
  )
}
