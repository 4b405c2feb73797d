import {
  fallback,
  maxLength,
  object,
  optional,
  parse,
  pipe,
  record,
  regex,
  string,
  toLowerCase,
  trim,
  unknown,
} from 'valibot'
import { HttpError, type Request, readJson } from '../http/httpTypes'

/** The maximum length of a PKCE code challenge (RFC 7636). The challenge is stored until the code is redeemed. */
const MAX_CHALLENGE_LENGTH = 128

const text = optional(fallback(string(), ''), '')
/**
 * The length of e-mail addresses is limited because rate limiters store them. Control characters are rejected because
 * the addresses are printed to a terminal.
 */
export const Email = pipe(string(), maxLength(254), regex(/^\P{Cc}*$/u), trim(), toLowerCase())
/** The fields of all requests to the accounts service. */
const Body = object({
  email: optional(fallback(Email, ''), ''),
  phone: text,
  password: text,
  token: text,
  type: text,
  token_hash: text,
  auth_code: text,
  code_verifier: text,
  refresh_token: text,
  code_challenge: text,
  code_challenge_method: text,
  data: optional(fallback(record(string(), unknown()), {}), {}),
})

export const readFields = (request: Request) => parse(Body, readJson(request))

/**
 * Returns the code challenge with its method. The method is `plain` for browsers without a secure context, which cannot
 * hash the verifier.
 */
export function parseCodeChallenge(body: { code_challenge: string; code_challenge_method: string }): string {
  if (!body.code_challenge || body.code_challenge.length > MAX_CHALLENGE_LENGTH)
    throw new HttpError(400, 'validation_failed', 'A code challenge is needed.')
  return `${body.code_challenge_method.toLowerCase() === 'plain' ? 'plain' : 's256'}:${body.code_challenge}`
}
