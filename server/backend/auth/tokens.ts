import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'

export type Claims = { role: string; sub?: string; session_id?: string; exp?: number } & Record<string, unknown>

const HEADER = Buffer.from('{"alg":"HS256","typ":"JWT"}').toString('base64url')

/** Signs and reads access tokens, and turns one-time secrets into what the database may keep of them. */
export function createTokens(secret: string, now: () => number) {
  const mark = (text: string) => createHmac('sha256', secret).update(text).digest()
  /** A page sends the same token with every request, so its signature is checked once. */
  const checked = new Map<string, Claims>()

  function check(token: string): Claims | undefined {
    const [header, content, signature] = token.split('.')
    if (header !== HEADER || !content || !signature) return undefined
    const expected = mark(`${header}.${content}`)
    const given = Buffer.from(signature, 'base64url')
    if (given.length !== expected.length || !timingSafeEqual(given, expected)) return undefined
    const claims: Claims = JSON.parse(Buffer.from(content, 'base64url').toString('utf8'))
    if (checked.size >= 2000) checked.clear()
    checked.set(token, claims)
    return claims
  }

  return {
    sign(claims: Claims): string {
      const content = `${HEADER}.${Buffer.from(JSON.stringify(claims)).toString('base64url')}`
      return `${content}.${mark(content).toString('base64url')}`
    },
    /** The claims of a token that this backend signed and that has not run out. */
    read(token: string): Claims | undefined {
      const claims = checked.get(token) ?? check(token)
      return claims?.exp !== undefined && claims.exp * 1000 <= now() ? undefined : claims
    },
    newSecret: () => randomBytes(24).toString('base64url'),
    hash: (text: string) => mark(`stored:${text}`).toString('base64url'),
  }
}

export type Tokens = ReturnType<typeof createTokens>
