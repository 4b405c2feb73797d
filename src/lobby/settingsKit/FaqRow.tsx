import { type ReactNode, useState } from 'react'
import '../../shell/controls/layout.css'

type FaqRowProps = { question: ReactNode; answer: ReactNode; defaultOpen?: boolean; testId?: string }

/** A question that expands to show its answer. */
export function FaqRow({ question, answer, defaultOpen = false, testId = 'settings-faq-row' }: FaqRowProps) {
  // Only the initial state is set here. After that, the `details` element opens and closes by itself.
  const [open] = useState(defaultOpen)
  return (
    <details className="v-row sp-faq" open={open} data-testid={testId}>
      <summary>{question}</summary>
      <p>{answer}</p>
    </details>
  )
}
