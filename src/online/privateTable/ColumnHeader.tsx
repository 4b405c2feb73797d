import { Eyebrow } from '../../shell/controls/Eyebrow'

type ColumnHeaderProps = { emblem: string; eyebrow: string; title: string; line: string; testId: string }

export function ColumnHeader({ emblem, eyebrow, title, line, testId }: ColumnHeaderProps) {
  return (
    <header className="private-table-header" data-testid={testId}>
      <span className="private-table-emblem" aria-hidden="true">
        {emblem}
      </span>
      <div>
        <Eyebrow>{eyebrow}</Eyebrow>
        <h2>{title}</h2>
        <p className="private-table-line">{line}</p>
      </div>
    </header>
  )
}
