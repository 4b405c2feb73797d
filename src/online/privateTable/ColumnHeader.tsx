import { Eyebrow } from '../../shell/controls/Eyebrow'
import { Portrait } from '../../shell/controls/Portrait'

type ColumnHeaderProps = { emblem: string; eyebrow: string; title: string; text: string; testId: string }

export function ColumnHeader({ emblem, eyebrow, title, text, testId }: ColumnHeaderProps) {
  return (
    <header className="private-table-header" data-testid={testId}>
      <Portrait photo={null} letter={emblem} aria-hidden="true" />
      <div>
        <Eyebrow>{eyebrow}</Eyebrow>
        <h2 className="v-heading">{title}</h2>
        <p className="v-note">{text}</p>
      </div>
    </header>
  )
}
