// Brings the schema of a hosted database up to date: npm run migrate
import postgres, { type TransactionSql } from 'postgres'
import { hostedBackendUrl } from '../../serverSettings'
import { exitWithReason, hasErrorCode, StartupError } from '../../startupError'
import { applySchema, readSchemaFiles } from './applySchema'
import { connectHostedDatabase } from './connectHostedDatabase'
import { createMessagesTable } from './createMessagesTable'

const { DATABASE_URL, VITE_BACKEND_PUBLISHABLE_KEY, VITE_BACKEND_ANON_KEY } = process.env
const backendUrl = hostedBackendUrl()

const NO_ENCRYPTION = `The database was not changed, because its server does not support encryption.
In a network that you trust, add ?sslmode=disable to the end of the URL.`

const UNREACHABLE = `The database was not changed, because it cannot be reached. Compare DATABASE_URL with docs/deploying.md:
the direct connection needs IPv6, and characters such as @, / and # have to be encoded in the password.`
const UNREACHABLE_CODES = ['ENOTFOUND', 'EAI_AGAIN', 'ECONNREFUSED', 'ENETUNREACH', 'EHOSTUNREACH', 'CONNECT_TIMEOUT']

function connect(url: string) {
  try {
    return connectHostedDatabase(url)
  } catch (cause) {
    // For example, the file with the certificate is missing.
    throw new StartupError(`DATABASE_URL cannot be used. ${cause instanceof Error ? cause.message : cause}`)
  }
}

async function updateHostedDatabase(url: string) {
  const sql = connect(url)
  try {
    const files = await readSchemaFiles()
    await createMessagesTable(sql, backendUrl, VITE_BACKEND_PUBLISHABLE_KEY || VITE_BACKEND_ANON_KEY)
    return await sql.begin(async (tx) => {
      // If the command runs twice at the same time, the second one waits for the first.
      await tx`select pg_advisory_xact_lock(304)`
      const appliedFiles = await applySchema(
        {
          exec: (text) => tx.unsafe(text).simple(),
          query: async <Row>(text: string, values?: string[]) => ({
            rows: [...(await tx.unsafe(text, values))] as Row[],
          }),
        },
        files,
      )
      await storePhotoUrl(tx)
      return appliedFiles
    })
  } catch (cause) {
    if (hasErrorCode(cause, 'SSL_NOT_SUPPORTED')) throw new StartupError(NO_ENCRYPTION)
    // The error's own message is not shown, because it could contain a part of the password: if the password contains a
    // slash, the text before it counts as the host.
    if (UNREACHABLE_CODES.some((code) => hasErrorCode(cause, code))) throw new StartupError(UNREACHABLE)
    // For example, the detail names an operator's view that uses a changed function.
    const detail = cause instanceof postgres.PostgresError && cause.detail ? `\n${cause.detail}` : ''
    throw new StartupError(`The database was not changed. ${cause instanceof Error ? cause.message : cause}${detail}`)
  } finally {
    await sql.end()
  }
}

/**
 * Stores the URL from which pages load players' photos. Without it, players could show others any picture from another
 * host, because the review only checks the file in the storage.
 */
async function storePhotoUrl(tx: TransactionSql) {
  if (backendUrl)
    await tx`insert into private.settings values ('public_storage_url', ${`${backendUrl}/storage/v1/object/public`})
      on conflict (name) do update set value = excluded.value`
}

if (!DATABASE_URL) {
  console.error('Set DATABASE_URL to the URL of the database, such as postgres://user:password@host:5432/postgres')
  process.exit(2)
}
// Pages would not show the photos of other players if the database had stored a wrong URL.
if (backendUrl && !/^https:\/\/(?!.*\/v1\b)|^http:\/\/127\./.test(backendUrl)) {
  console.error('VITE_BACKEND_URL has to be the URL of your project only, such as https://abcdefgh.supabase.co')
  process.exit(2)
}
const appliedFiles = await updateHostedDatabase(DATABASE_URL).catch(exitWithReason)
console.log(appliedFiles.length > 0 ? `Applied ${appliedFiles.join(', ')}.` : 'The database is up to date.')
// The client of the live messages leaves a timer behind, which would delay the end by ten seconds.
process.exit()
