import { HttpError } from '../http/httpTypes'
import { quoteIdentifier } from './catalogue'

const comparisons: Record<string, (column: string, value: string) => string> = {
  eq: (column, value) => `${column} = ${value}`,
  neq: (column, value) => `${column} <> ${value}`,
  gt: (column, value) => `${column} > ${value}`,
  ilike: (column, value) => `${column} ilike ${value}`,
  in: (column, value) => `${column} = any(${value})`,
}
/**
 * The maximum depth of nested groups. The game needs two levels. Deeper filters are slow, because inner groups are
 * parsed again at every level.
 */
const MAX_GROUP_DEPTH = 5
/** Each condition is checked for every row. The game needs about five. */
const MAX_CONDITIONS = 20
/** A text search reads the whole text of every row. The game searches two columns. */
const MAX_SEARCHES = 4
const MAX_SEARCH_LENGTH = 200
const IS_VALUES = new Set(['null', 'true', 'false'])

/** Converts filters to SQL conditions. Column names are checked and quoted, and compared values become parameters. */
export function createFilters(table: string, columns: Set<string>) {
  const values: string[] = []
  let count = 0
  let searches = 0

  function column(name: string) {
    if (!columns.has(name)) throw new HttpError(400, '42703', `column ${table}.${name} does not exist`)
    return quoteIdentifier(name)
  }

  function condition(name: string, operation: string): string {
    count += 1
    if (count > MAX_CONDITIONS) throw new HttpError(400, 'PGRST100', 'The filter has too many conditions.')
    const [, verb = '', text = ''] = /^(\w+)\.(.*)$/s.exec(operation) ?? []
    if (verb === 'is' && IS_VALUES.has(text)) return `${column(name)} is ${text}`
    const compare = Object.hasOwn(comparisons, verb) ? comparisons[verb] : undefined
    if (!compare) throw new HttpError(400, 'PGRST100', `The filter on "${name}" is not understood.`)
    if (verb === 'ilike') {
      searches += 1
      if (searches > MAX_SEARCHES) throw new HttpError(400, 'PGRST100', 'The filter has too many searches.')
      // Names and mottos are shorter than this search text, so no row can match.
      if (text.length > MAX_SEARCH_LENGTH) return `false and ${column(name)} is null`
    }
    if (verb === 'in') values.push(arrayLiteral(listItems(text.replace(/^\(|\)$/g, ''))))
    else values.push(verb === 'ilike' ? text.replaceAll('*', '%') : text)
    return compare(column(name), `$${values.length}`)
  }

  /** Converts a group such as `(a.eq.1,and(b.eq.2,c.eq."x,y"))`. */
  function group(operator: 'or' | 'and', text: string, depth = 1): string {
    if (depth > MAX_GROUP_DEPTH) throw new HttpError(400, 'PGRST100', 'The filter has too many groups in groups.')
    const parts = splitTopLevel(text.replace(/^\(|\)$/g, '')).map((clause) => {
      const [, groupOperator, groupText] = /^(or|and)(\(.*\))$/s.exec(clause) ?? []
      if ((groupOperator === 'or' || groupOperator === 'and') && groupText)
        return group(groupOperator, groupText, depth + 1)
      const dot = clause.indexOf('.')
      const [, verb = '', value = ''] = /^(\w+\.)(.*)$/s.exec(clause.slice(dot + 1)) ?? []
      return condition(clause.slice(0, dot), verb + (value.startsWith('(') ? value : unquoted(value)))
    })
    return `(${parts.join(` ${operator} `)})`
  }

  return { values, column, condition, group }
}

/** Splits at commas outside quotes and brackets. */
function splitTopLevel(text: string): string[] {
  const parts = ['']
  let depth = 0
  let isQuoted = false
  for (let index = 0; index < text.length; index += 1) {
    const character = text[index] ?? ''
    if (character === ',' && depth === 0 && !isQuoted) {
      parts.push('')
      continue
    }
    if (character === '"') isQuoted = !isQuoted
    if (!isQuoted) depth += character === '(' ? 1 : character === ')' ? -1 : 0
    parts[parts.length - 1] += character
    if (isQuoted && character === '\\') {
      index += 1
      parts[parts.length - 1] += text[index] ?? ''
    }
  }
  return parts
}

const unquoted = (text: string) =>
  text.length > 1 && text.startsWith('"') && text.endsWith('"') ? text.slice(1, -1).replace(/\\(.)/gs, '$1') : text

const listItems = (text: string) => (text === '' ? [] : splitTopLevel(text).map(unquoted))

/** Returns the items as an array literal for the database. */
const arrayLiteral = (items: string[]) => `{${items.map((item) => `"${item.replace(/["\\]/g, '\\$&')}"`).join(',')}}`
