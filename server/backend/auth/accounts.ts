import type { Answer, Request } from '../http/exchange'
import type { Database } from '../openDatabase'
import type { AccountLimits } from './accountLimits'
import type { Codes } from './codes'
import type { Outbox } from './outbox'
import type { Sessions } from './sessions'

/** The dependencies of all sign-in handlers. */
export type Accounts = {
  database: Database
  sessions: Sessions
  codes: Codes
  outbox: Outbox
  limits: AccountLimits
  confirmsAddresses: boolean
}

export type Operation = (accounts: Accounts, request: Request) => Promise<Answer>
