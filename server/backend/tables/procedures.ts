/*
 * Turns a call with named arguments into one SQL statement and runs it with the rights of the
 * caller. Names and values come from the same list, so the value at place n belongs to `$n`. Only
 * names that the catalogue knows get into the statement, while values travel as parameters. The
 * database answers with finished JSON text, which is passed on without being parsed.
 */
import { HttpError, type HttpResponse, type Request, readJson } from '../http/httpTypes'
import type { Database } from '../openDatabase'
import { type Catalogue, type Procedure, quoteIdentifier } from './catalogue'

/** The maximum number of rows in a response. Hosted backends have the same limit, also for procedures. */
export const MAX_ROWS = 1000

/** Returns the statement that calls a procedure, with the named arguments as `$1`, `$2` and so on. */
export function procedureCall(
  catalogue: Catalogue,
  role: string,
  name: string,
  givenNames: string[],
  wantsObject = false,
): string {
  // Chooses between overloads. With the inputs a, b and c and a `requiredCount` of 2, the names a
  // and b fit, but a alone does not, nor do a, b and x. A role that may not execute the procedure
  // gets the same 404 as for an unknown name.
  const fits = ({ argumentNames, requiredCount, roles }: Procedure) =>
    roles.includes(role) &&
    givenNames.every((argument) => argumentNames.includes(argument)) &&
    argumentNames.slice(0, requiredCount).every((argument) => givenNames.includes(argument))
  const procedure = catalogue.procedures.get(name)?.find(fits)
  if (!procedure) throw new HttpError(404, 'PGRST202', `Could not find the function ${name}`)

  const call = `public.${quoteIdentifier(name)}(${givenNames.map((argument, index) => `${quoteIdentifier(argument)} => $${index + 1}`).join(', ')})`
  return {
    nothing: `select null from ${call}`,
    value: `select to_json(${call})`,
    values: `select coalesce(json_agg(answer), '[]') from (select answer from ${call} answer limit ${MAX_ROWS}) answers`,
    row: `select row_to_json(answer) from (select * from ${call}) answer`,
    rows: wantsObject
      ? `select json_agg(answer) -> 0, auth.demand_one_row(count(*)) from (select * from ${call}) answer`
      : `select coalesce(json_agg(answer), '[]') from (select * from ${call} limit ${MAX_ROWS}) answer`,
  }[procedure.returns]
}

/**
 * Strings stay without JSON quotes, 5 becomes `5`, and a list becomes JSON text such as `[1]`.
 * Null stays null, because the text `null` would be a value.
 */
export function argumentText(value: unknown): string | null {
  if (value === null || value === undefined) return null
  if (typeof value === 'string') return value
  return JSON.stringify(value)
}

export async function callProcedure(
  database: Database,
  catalogue: Catalogue,
  request: Request,
  name: string,
  wantsObject: boolean,
): Promise<HttpResponse> {
  const args = Object.entries(readJson(request) ?? {})
  const names = args.map(([argument]) => argument)
  const sql = procedureCall(catalogue, request.caller.role, name, names, wantsObject)
  const [text] = await database.queryFirstRow(
    request.caller,
    sql,
    args.map(([, value]) => argumentText(value)),
  )
  return { status: 200, headers: { 'content-type': 'application/json; charset=utf-8' }, body: text ?? 'null' }
}
