/** Who asks: the role whose rights apply, and the claims of the access token. */
export type Caller = { role: 'anon' | 'authenticated' | 'service_role'; claims: Record<string, unknown> }

export const service: Caller = { role: 'service_role', claims: { role: 'service_role' } }

export type Row = Record<string, unknown>

export type Sql = {
  /** Values reach the database as bound parameters only, never inside `text`. */
  query: <T = Row>(text: string, values?: unknown[]) => Promise<T[]>
}

export type Database = Sql & {
  /** Runs `work` in one transaction under the rights of `caller`; an error rolls it back. */
  transaction: <T>(caller: Caller, work: (sql: Sql) => Promise<T>) => Promise<T>
  /** Runs a script of several statements in one transaction, as the owner. */
  script: (text: string) => Promise<void>
  /** Calls `hear` after each commit that notifies `channel`. */
  listen: (channel: string, hear: (payload: string) => void) => Promise<void>
  close: () => Promise<void>
}

/** One statement that puts a transaction under the caller's rights. */
export const actAs = `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`

export function identityValues(caller: Caller): unknown[] {
  return [caller.role, JSON.stringify(caller.claims)]
}
