import { type ReactNode, useState } from 'react'
import '../../shell/controls/layout.css'

type FaqRowProps = { question: ReactNode; answer: ReactNode; defaultOpen?: boolean; testId?: string }

/** A question that opens on its answer. */
export function FaqRow({ question, answer, defaultOpen = false, testId = 'settings-faq-row' }: FaqRowProps) {
  // Only the start is ours: from then on the element opens and closes itself.
  const [open] = useState(defaultOpen)
  return (
    <details className="v-row sp-faq" open={open} data-testid={testId}>
      <summary>{question}</summary>
      <p>{answer}</p>
    </details>
  )
}
