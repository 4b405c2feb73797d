import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto'

export type Claims = { role: string; sub?: string; session_id?: string; exp?: number } & Record<string, unknown>

const HEADER = Buffer.from('{"alg":"HS256","typ":"JWT"}').toString('base64url')

/** Signs and verifies access tokens, and hashes one-time secrets for the database. */
export function createTokens(secret: string, now: () => number) {
  const hmac = (text: string) => createHmac('sha256', secret).update(text).digest()
  /** Caches verified tokens, because a player's page sends the same token with every request. */
  const verifiedTokens = new Map<string, Claims>()

  function verify(token: string): Claims | undefined {
    const [header, content, signature] = token.split('.')
    if (header !== HEADER || !content || !signature) return undefined
    const expected = hmac(`${header}.${content}`)
    const actualSignature = Buffer.from(signature, 'base64url')
    if (actualSignature.length !== expected.length || !timingSafeEqual(actualSignature, expected)) return undefined
    const claims: Claims = JSON.parse(Buffer.from(content, 'base64url').toString('utf8'))
    if (verifiedTokens.size >= 2000) verifiedTokens.clear()
    verifiedTokens.set(token, claims)
    return claims
  }

  return {
    sign(claims: Claims): string {
      const content = `${HEADER}.${Buffer.from(JSON.stringify(claims)).toString('base64url')}`
      return `${content}.${hmac(content).toString('base64url')}`
    },
    /** Returns the claims of a token, or `undefined` if it is invalid or has expired. */
    read(token: string): Claims | undefined {
      const claims = verifiedTokens.get(token) ?? verify(token)
      return claims?.exp !== undefined && claims.exp * 1000 <= now() ? undefined : claims
    },
    newSecret: () => randomBytes(24).toString('base64url'),
    hash: (text: string) => hmac(`stored:${text}`).toString('base64url'),
  }
}

export type Tokens = ReturnType<typeof createTokens>
