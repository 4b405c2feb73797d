import type { MigrationComments } from './migrationComments'
import type { Routine, Schema, Table } from './readSchema'
import { SECTION_TITLES, sectionOf } from './sections'

const FILE_HEADER = `-- What the database holds now, by subject. The migrations beside this file make it; \`npm run schema\` writes it anew.
-- For reading, not for running. Each table is guarded by row level security, and where no policy and no grant stands,
-- pages reach it only through functions. The game server (service_role) may do everything in the schema "public".`

const WIDTH = 120

/** Returns the whole schema as text. */
export function printSchema({ tables, routines }: Schema, comments: MigrationComments): string {
  const schemaSections = SECTION_TITLES.map((title) => ({
    title,
    tables: tables.filter(({ name }) => sectionOf(withoutSchema(name)) === title),
    routines: routines.filter(({ name }) => sectionOf(withoutSchema(name)) === title),
  })).filter((subject) => subject.tables.length + subject.routines.length > 0)
  const contents = schemaSections.flatMap(({ title, tables }) =>
    wrapLine(
      `--   ${title.padEnd(25)}${tables.map(({ name }) => withoutSchema(name)).join(', ')}`,
      `--${' '.repeat(28)}`,
    ),
  )
  return `${[
    FILE_HEADER,
    ['-- Contents, with the tables of each subject:', ...contents.map((line) => line.trimEnd())].join('\n'),
    ...schemaSections.flatMap(({ title, tables, routines }) => [
      `-- ${title} `.padEnd(WIDTH, '-'),
      ...tables.map((table) => printTable(table, comments)),
      ...routines.map((routine) => printRoutine(routine, comments)),
    ]),
  ].join('\n\n')}\n`
}

const withoutSchema = (name: string) => name.slice(name.indexOf('.') + 1)

function printTable(table: Table, comments: MigrationComments): string {
  const { name } = table
  const columns = table.columns.map((column) => {
    const columnConstraints = table.constraints.filter((constraint) => constraint.column === column.name)
    const parts = [
      column.name,
      column.type,
      column.extras,
      ...columnConstraints.map(({ text }) => withoutColumnName(text)),
    ]
    return { comment: comments.ofColumn(name, column.name), line: formatSql(parts.filter(Boolean).join(' ')) }
  })
  const tableConstraints = table.constraints.filter(({ column }) => column === null)
  const inside = [...columns, ...tableConstraints.map(({ text }) => ({ comment: [], line: formatSql(text) }))]
  const lines = [
    ...comments.ofTable(name),
    `create table ${name} (`,
    ...inside.flatMap(({ comment, line }, index) => [
      ...comment.map((text) => `  ${text}`),
      ...wrapLine(`  ${line}${index < inside.length - 1 ? ',' : ''}`, '    '),
    ]),
    ');',
  ]
  return [
    ...(table.isPlatforms ? [`-- ${name} is the platform's. These are added to it:`] : lines),
    ...table.indexes.map(
      (text) =>
        `${formatSql(text)
          .replace(/index \S+ on/, 'index on')
          .replace(' using btree', '')};`,
    ),
    ...(table.hasRowSecurity || table.isPlatforms ? [] : [`alter table ${name} disable row level security;`]),
    ...table.grants.map(({ rights, columns, roles }) => {
      const rightsText = columns ? rights.split(', ').map((right) => `${right} (${columns})`) : [rights]
      return `grant ${rightsText.join(', ')} on ${name} to ${roles};`
    }),
    ...table.policies.flatMap((policy) => [
      ...comments.ofPolicy(policy.name, name),
      `create policy "${policy.name}" on ${name} ${formatSql(policy.text)};`.replace(
        / (using|with check) \(/g,
        '\n  $1 (',
      ),
    ]),
    ...table.triggers.flatMap((trigger) => [
      ...comments.ofTrigger(trigger.name, name),
      `${formatSql(trigger.text)};`
        .replace(` on ${withoutSchema(name)} `, ` on ${name} `)
        .replace(' for each ', '\n  for each '),
    ]),
    ...(table.isPublished ? [`alter publication supabase_realtime add table ${name};`] : []),
    ...(table.rows.length > 0
      ? [`insert into ${name} values`, `${table.rows.map((row) => `  ${row}`).join(',\n')};`]
      : []),
  ]
    .flatMap((text) => text.split('\n'))
    .flatMap((line) => (line.startsWith('--') ? [line] : wrapLine(line, '    ')))
    .join('\n')
}

function printRoutine({ name, inputs, result, manner, body, roles }: Routine, comments: MigrationComments): string {
  // Services may call every public function, so only the other roles are listed.
  const callers = roles.split(', ').filter((role) => role && role !== 'service_role')
  const [start, returns] = [`create function ${name}(${inputs})`, `returns ${result}`].map(formatSql)
  const created =
    `${start} ${returns}`.length <= WIDTH
      ? [`${start} ${returns}`]
      : [...wrapLine(start, '  '), ...wrapLine(`  ${returns}`, '    ')]
  return [
    ...comments.ofFunction(body),
    ...created,
    `${manner} as $$${body}$$;`,
    ...(callers.length > 0 ? [`grant execute on function ${name} to ${callers.join(', ')};`] : []),
    ...(name.startsWith('public.') && !roles.includes('service_role')
      ? [`revoke execute on function ${name} from service_role;`]
      : []),
  ].join('\n')
}

/** Removes the column name from a constraint that is printed beside its column. */
const withoutColumnName = (constraint: string) =>
  constraint.replace(/^(PRIMARY KEY|UNIQUE) \(\w+\)/, '$1').replace(/^FOREIGN KEY \(\w+\) /, '')

/** Formats SQL as in the migrations: in lower case, and without the casts that the database adds to every text. */
function formatSql(sql: string): string {
  return sql
    .replace(/\s+/g, ' ')
    .split(/('(?:[^']|'')*'|"[^"]*")/)
    .map((part, index) => (index % 2 === 0 ? part.toLowerCase() : part))
    .join('')
    .replace(/('|\bnull)::(text|jsonb|character varying)\b(?!\[)/g, '$1')
    .replace(/= any \(array\[(.*?)\]\)/g, 'in ($1)')
    .replace(/\(?\( select ([\w.]+\([\w.]*\)) as \w+\)\)?/g, '(select $1)')
    .replace(/\btable\(/g, 'table (')
    .replaceAll('timestamp with time zone', 'timestamptz')
}

/** Wraps a long line, if possible before an `and` or after a comma. */
function wrapLine(line: string, indent: string): string[] {
  const lines: string[] = []
  let rest = line
  while (rest.length > WIDTH) {
    const breaks = [rest.lastIndexOf(' and ', WIDTH), rest.lastIndexOf(', ', WIDTH - 1) + 1]
    const end = breaks.find((position) => position > WIDTH / 3) ?? rest.lastIndexOf(' ', WIDTH)
    if (end <= indent.length) break
    lines.push(rest.slice(0, end))
    rest = indent + rest.slice(end + 1)
  }
  return [...lines, rest]
}
