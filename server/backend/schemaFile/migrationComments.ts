/** The comments above the definitions in the migrations. The database does not store them. */
export type MigrationComments = {
  /** Comments on the function with this body. A comment that begins with "As before" continues the previous one. */
  ofFunction(body: string): string[]
  ofTable(name: string): string[]
  ofColumn(table: string, column: string): string[]
  ofPolicy(name: string, table: string): string[]
  ofTrigger(name: string, table: string): string[]
}

type Definition = { name: string; body: string; comment: string[] }

const COMMENT = /^\s*--/

/** Returns the comment lines directly above a position, without indentation. */
function commentLinesAbove(text: string, position: number): string[] {
  const lines = text.slice(0, text.lastIndexOf('\n', position) + 1).split('\n')
  lines.pop()
  const firstCommentLine = lines.findLastIndex((line) => !COMMENT.test(line)) + 1
  return lines.slice(firstCommentLine).map((line) => line.trim())
}

/**
 * If a migration begins with a table, the comment at its head describes all tables of the migration. The comment is
 * printed with the first public table.
 */
function headComments(migrations: readonly string[]): Map<string, string[]> {
  const commentsByTable = new Map<string, string[]>()
  for (const text of migrations) {
    const head = /^((?:--.*\n)+)\s*create table /.exec(text)?.[1]
    const tables = [...text.matchAll(/create table ([\w.]+) \(/g)].map(([, name = '']) => name)
    const firstTable = tables.find((name) => name.startsWith('public.')) ?? tables[0]
    if (head && firstTable) commentsByTable.set(firstTable, head.trim().split('\n'))
  }
  return commentsByTable
}

export function readMigrationComments(migrations: readonly string[]): MigrationComments {
  const allSql = migrations.join('\n')
  const commentsByTable = headComments(migrations)
  const definitions: Definition[] = [
    ...allSql.matchAll(/create (?:or replace )?function ([\w.]+)\([\s\S]*?(?:\$\$([\s\S]*?)\$\$|as '([^']*)')/g),
  ].map((definition) => ({
    name: definition[1] ?? '',
    body: definition[2] ?? definition[3] ?? '',
    comment: commentLinesAbove(allSql, definition.index),
  }))
  const columns = columnComments(allSql)

  const aboveLast = (statement: string) => {
    const position = allSql.lastIndexOf(statement)
    return position < 0 ? [] : commentLinesAbove(allSql, position)
  }

  return {
    ofFunction(body) {
      const index = definitions.findLastIndex((definition) => definition.body === body)
      // Names are compared without their schema, because some functions were first created in another schema.
      const plainName = (definition?: Definition) => definition?.name.split('.')[1]
      const sameName = definitions
        .slice(0, index + 1)
        .filter((definition) => plainName(definition) === plainName(definitions[index]))
      return sameName.reduce<string[]>((earlierComment, { comment }) => continueComment(earlierComment, comment), [])
    },
    ofTable(name) {
      const above = commentLinesAbove(allSql, allSql.indexOf(`create table ${name} (`))
      return above.length > 0 ? above : (commentsByTable.get(name) ?? [])
    },
    ofColumn: (table, column) => columns.get(`${table}.${column}`) ?? [],
    ofPolicy: (name, table) => aboveLast(`create policy "${name}" on ${table} `),
    ofTrigger: (name, table) =>
      commentLinesAbove(
        allSql,
        allSql.search(new RegExp(`create (or replace )?trigger ${name} [^;]*? on ${table}\\s`)),
      ),
  }
}

/** Joins "Pays once." and "As before, but nobody waits" to "Pays once. Nobody waits." */
function continueComment(earlierComment: string[], comment: string[]): string[] {
  const [first = '', ...rest] = comment
  if (first === '') return earlierComment
  const change = /^-- As before,? (?:but |and )?(.)(.*)/.exec(first)
  return change ? [...earlierComment, `-- ${change[1]?.toUpperCase()}${change[2]}`, ...rest] : comment
}

function columnComments(allSql: string): Map<string, string[]> {
  const commentsByName = new Map<string, string[]>()
  for (const { 1: table, 2: columns = '' } of allSql.matchAll(/create table ([\w.]+) \(\n([\s\S]*?)\n\);/g)) {
    let comment: string[] = []
    for (const line of columns.split('\n')) {
      if (COMMENT.test(line)) comment.push(line.trim())
      else {
        if (comment.length > 0) commentsByName.set(`${table}.${line.trim().split(' ')[0]}`, comment)
        comment = []
      }
    }
  }
  for (const change of allSql.matchAll(/alter table ([\w.]+)\s+add column (\w+)/g)) {
    const comment = commentLinesAbove(allSql, change.index)
    if (comment.length > 0) commentsByName.set(`${change[1]}.${change[2]}`, comment)
  }
  return commentsByName
}
