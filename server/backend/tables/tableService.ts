/*
 * Turns a request for a table into one SQL statement and answers with JSON text that the database
 * builds. Query parameters become conditions first, then the method decides between select, insert
 * and update; calls under `rpc` branch off to `callProcedure` before that. Table and column names
 * must be in the catalogue and are quoted, while values collect in `filters.values`, where their
 * place gives the number of the parameter. Rights are left to the database, which runs the
 * statement as the caller.
 */
import { HttpError, type HttpResponse, type Request, readJson } from '../http/httpTypes'
import type { Database } from '../openDatabase'
import { type Catalogue, quoteIdentifier } from './catalogue'
import { createFilters } from './filters'
import { callProcedure, MAX_ROWS } from './procedures'

/**
 * Query keys that are not column filters. The client library adds `columns` when it inserts a
 * list.
 */
const reserved = new Set(['select', 'order', 'limit', 'or', 'and', 'columns'])

/** The maximum number of records in one request. Pages send up to 32. */
const MAX_RECORDS = 100
/**
 * A thousand normal rows are smaller than this. Only rows that somebody has filled with long texts on purpose exceed
 * the limit.
 */
const MAX_RESPONSE_BYTES = 2 * 1024 * 1024

/** Reads and writes tables for the client library, with the rights of the caller. */
export function createTableService(database: Database, catalogue: Catalogue) {
  return async (request: Request): Promise<HttpResponse> => {
    const [name = '', procedure] = request.path.slice(1).split('/')
    const wantsObject = request.header('accept')?.includes('vnd.pgrst.object') ?? false
    if (name === 'rpc' && procedure) return callProcedure(database, catalogue, request, procedure, wantsObject)

    const columns = catalogue.tables.get(name)
    if (!columns) throw new HttpError(404, 'PGRST205', `Could not find the table 'public.${name}' in the schema cache`)
    const filters = createFilters(name, columns)
    const target = `public.${quoteIdentifier(name)}`
    // Creating a condition also adds its value to `filters.values`. This has to happen before the
    // limit or the records are added, because they take the length of the list as their parameter
    // number.
    const conditions = [...request.query].flatMap(([key, value]) => {
      if (key === 'or' || key === 'and') return filters.group(key, value)
      return reserved.has(key) ? [] : filters.condition(key, value)
    })
    const where = conditions.length > 0 ? `where ${conditions.join(' and ')}` : ''
    const selection = request.query.get('select') ?? '*'
    // Selects each column once, so that a response cannot be larger than its rows.
    const selectedColumns =
      selection === '*' ? '*' : [...new Set(selection.split(',').map((column) => filters.column(column.trim())))]

    if (request.method === 'GET') {
      // After one filter with `$1`, the limit is `$2`. A request for 5000 rows gets least(5000,
      // 1000) = 1000.
      filters.values.push(request.query.get('limit') ?? String(MAX_ROWS))
      const rows = `select ${selectedColumns} from ${target} ${where} ${orderBy(request, filters.column)}
        limit least($${filters.values.length}::bigint, ${MAX_ROWS})`
      return selectRows(database, request, rows, filters.values, wantsObject)
    }

    const body = readJson(request)
    const records = Array.isArray(body) ? body : [body]
    if (records.length > MAX_RECORDS) throw new HttpError(413, 'PGRST102', 'That is too much to write at once.')
    // Collects the columns of all records. `[{a: 1}, {a: 2, b: 3}]` writes a and b, and the first
    // record gets null for b, not the default of the column.
    const writtenColumns = [...new Set(records.flatMap((record) => Object.keys(record ?? {})))]
    for (const column of writtenColumns) {
      if (!columns.has(column))
        throw new HttpError(400, 'PGRST204', `Could not find the '${column}' column of '${name}' in the schema cache`)
    }
    if (writtenColumns.length === 0) throw new HttpError(400, 'PGRST102', 'There is nothing to write.')
    const list = writtenColumns.map(quoteIdentifier).join(', ')
    const wantsRows = request.header('prefer')?.includes('return=representation') ?? false
    const returning = wantsRows ? `returning ${selectedColumns}` : ''

    let change: string
    if (request.method === 'POST') {
      // All records travel as one JSON parameter, and the row type of the table converts their
      // values.
      filters.values.push(JSON.stringify(records))
      const source = `json_populate_recordset(null::${target}, $${filters.values.length}::json)`
      change = `insert into ${target} (${list}) select ${list} from ${source} ${returning}`
    } else if (request.method === 'PATCH') {
      filters.values.push(JSON.stringify(records[0]))
      const source = `json_populate_record(null::${target}, $${filters.values.length}::json)`
      change = `update ${target} set (${list}) = (select ${list} from ${source}) ${where} ${returning}`
    } else throw new HttpError(405, 'PGRST117', 'That is not done to tables here.')

    if (wantsRows) return selectRows(database, request, change, filters.values, wantsObject)
    await database.queryFirstRow(request.caller, change, filters.values)
    return { status: request.method === 'POST' ? 201 : 204 }
  }
}

/**
 * `name.desc.nullslast` becomes `"name" desc nulls last`. An unknown name is rejected by `column`,
 * so no text from the request gets into the statement.
 */
function orderBy(request: Request, column: (name: string) => string) {
  const order = request.query.get('order')
  if (!order) return ''
  const terms = new Map<string, string>()
  for (const term of order.split(',')) {
    const [name = '', ...options] = term.split('.')
    const nulls = options.includes('nullsfirst') ? ' nulls first' : options.includes('nullslast') ? ' nulls last' : ''
    const conflictColumn = column(name)
    // If a column is listed twice, only its first entry has an effect.
    if (!terms.has(conflictColumn))
      terms.set(conflictColumn, `${conflictColumn}${options.includes('desc') ? ' desc' : ''}${nulls}`)
  }
  return `order by ${[...terms.values()].join(', ')}`
}

/**
 * Wraps a select or a write, so that the result is checked within the same statement. If a single
 * object is wanted and the check of the count fails, a write is undone too.
 */
async function selectRows(
  database: Database,
  request: Request,
  query: string,
  values: string[],
  wantsObject: boolean,
): Promise<HttpResponse> {
  // If a list is too large, the `where` drops all lines but the size still comes back. The long
  // text is therefore never sent, and the size leads to the 413 below.
  const sql = wantsObject
    ? `with found as (${query}) select (select to_json(found) from found limit 1), auth.demand_one_row(count(*)) from found`
    : // Measures the rows as JSON text, because the database stores repetitive values in compressed form. Results of
      // writes have no limit, since the rows are already written.
      `with found as (${query}), lines as (select to_json(found) as line from found),
        size as (select coalesce(sum(octet_length(line::text)), 0) as bytes from lines)
      select coalesce(json_agg(line), '[]'), (select bytes from size) from lines
      where ${request.method !== 'GET'} or (select bytes from size) <= ${MAX_RESPONSE_BYTES}`
  const [text, size] = await database.queryFirstRow(request.caller, sql, values)
  if (request.method === 'GET' && Number(size) > MAX_RESPONSE_BYTES)
    throw new HttpError(413, 'PGRST103', 'That is more than one answer can hold. Ask for fewer rows.')
  return {
    status: request.method === 'POST' ? 201 : 200,
    headers: { 'content-type': 'application/json; charset=utf-8' },
    body: text ?? 'null',
  }
}
