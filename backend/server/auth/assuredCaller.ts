import type { Backend, Visit } from '~/backend/server/backend'
import type { Caller } from '~/backend/server/database/database'
import { callerOf, visitor } from './tokens'

/** Who may act in their own name: until the code of an authenticator is entered, its owner counts as a visitor. */
export async function assuredCaller(
  { request, from }: Pick<Visit, 'request' | 'from'>,
  backend: Backend,
): Promise<Caller | undefined> {
  const caller = callerOf(request, backend.secrets.signingKey, from)
  if (caller?.role !== 'authenticated') return caller
  const [session] = await backend.database.read(caller, (sql) =>
    sql.query<{ is_whole: boolean }>('select is_session_whole() as is_whole'),
  )
  return session?.is_whole ? caller : { ...visitor, from }
}
