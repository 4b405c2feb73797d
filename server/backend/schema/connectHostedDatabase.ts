import postgres, { type Sql } from 'postgres'

const LOCAL_HOST = /^(localhost|127\..*|::1|\/.*)$/

/**
 * Prepares a connection for the owner of a hosted database. It is encrypted, unless the URL contains another `sslmode`.
 * A database on this machine may be without encryption.
 */
export function connectHostedDatabase(url: string): Sql {
  const options = { max: 1, onnotice: () => {} }
  if (/[?&]ssl/.test(url) || process.env.PGSSLMODE) return postgres(url, options)
  const isLocal = postgres(url).options.host.every((name) => LOCAL_HOST.test(name))
  return postgres(url, { ...options, ssl: isLocal ? 'prefer' : 'require' })
}
