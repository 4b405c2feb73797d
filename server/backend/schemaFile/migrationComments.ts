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
function commentLinesAbove(text: string, place: number): string[] {
  const lines = text.slice(0, text.lastIndexOf('\n', place) + 1).split('\n')
  lines.pop()
  const first = lines.findLastIndex((connection) => !COMMENT.test(connection)) + 1
  return lines.slice(first).map((connection) => connection.trim())
}

/**
 * The comment at the head of a migration that begins with a table describes all its tables. It is printed with the
 * first public table.
 */
function headComments(migrations: readonly string[]): Map<string, string[]> {
  const heads = new Map<string, string[]>()
  for (const text of migrations) {
    const head = /^((?:--.*\n)+)\s*create table /.exec(text)?.[1]
    const tables = [...text.matchAll(/create table ([\w.]+) \(/g)].map(([, name = '']) => name)
    const wearer = tables.find((name) => name.startsWith('public.')) ?? tables[0]
    if (head && wearer) heads.set(wearer, head.trim().split('\n'))
  }
  return heads
}

export function readMigrationComments(migrations: readonly string[]): MigrationComments {
  const all = migrations.join('\n')
  const heads = headComments(migrations)
  const definitions: Definition[] = [
    ...all.matchAll(/create (?:or replace )?function ([\w.]+)\([\s\S]*?(?:\$\$([\s\S]*?)\$\$|as '([^']*)')/g),
  ].map((found) => ({
    name: found[1] ?? '',
    body: found[2] ?? found[3] ?? '',
    comment: commentLinesAbove(all, found.index),
  }))
  const columns = columnComments(all)

  const aboveLast = (statement: string) => {
    const place = all.lastIndexOf(statement)
    return place < 0 ? [] : commentLinesAbove(all, place)
  }

  return {
    ofFunction(body) {
      const place = definitions.findLastIndex((each) => each.body === body)
      // Names are compared without their schema, because some functions were first created in another schema.
      const plainName = (definition?: Definition) => definition?.name.split('.')[1]
      const sameName = definitions
        .slice(0, place + 1)
        .filter((each) => plainName(each) === plainName(definitions[place]))
      return sameName.reduce<string[]>((told, { comment }) => continueComment(told, comment), [])
    },
    ofTable(name) {
      const above = commentLinesAbove(all, all.indexOf(`create table ${name} (`))
      return above.length > 0 ? above : (heads.get(name) ?? [])
    },
    ofColumn: (table, column) => columns.get(`${table}.${column}`) ?? [],
    ofPolicy: (name, table) => aboveLast(`create policy "${name}" on ${table} `),
    ofTrigger: (name, table) =>
      commentLinesAbove(all, all.search(new RegExp(`create (or replace )?trigger ${name} [^;]*? on ${table}\\s`))),
  }
}

/** Joins "Pays once." and "As before, but nobody waits" to "Pays once. Nobody waits." */
function continueComment(told: string[], comment: string[]): string[] {
  const [first = '', ...rest] = comment
  if (first === '') return told
  const change = /^-- As before,? (?:but |and )?(.)(.*)/.exec(first)
  return change ? [...told, `-- ${change[1]?.toUpperCase()}${change[2]}`, ...rest] : comment
}

function columnComments(all: string): Map<string, string[]> {
  const found = new Map<string, string[]>()
  for (const { 1: table, 2: columns = '' } of all.matchAll(/create table ([\w.]+) \(\n([\s\S]*?)\n\);/g)) {
    let comment: string[] = []
    for (const connection of columns.split('\n')) {
      if (COMMENT.test(connection)) comment.push(connection.trim())
      else {
        if (comment.length > 0) found.set(`${table}.${connection.trim().split(' ')[0]}`, comment)
        comment = []
      }
    }
  }
  for (const change of all.matchAll(/alter table ([\w.]+)\s+add column (\w+)/g)) {
    const comment = commentLinesAbove(all, change.index)
    if (comment.length > 0) found.set(`${change[1]}.${change[2]}`, comment)
  }
  return found
}
