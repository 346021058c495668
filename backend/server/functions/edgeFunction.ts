import type { Backend } from '~/backend/server/backend'
import type { Caller, Sql } from '~/backend/server/database/database'

/** What an edge function is called with. */
export type FunctionCall = {
  request: Request
  /** The signed-in person by the access token; null for a visitor. Nothing else in a request says who calls. */
  userId: string | null
  caller: Caller
  /** The machine the request came from, for limits. */
  from: string
  /** The database under the row rules of whoever calls. */
  asCaller: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
  /** The database without row rules: check the caller's right first. */
  asService: <T>(work: (sql: Sql) => Promise<T>) => Promise<T>
  backend: Backend
}

export type EdgeFunction = (call: FunctionCall) => Promise<Response>

/** The default export of a file in `backend/functions/`, which is called by the file's name. */
export const edgeFunction = (handle: EdgeFunction): EdgeFunction => handle
