import { callerOf, sessionEnded } from '~/backend/server/auth/tokens'
import type { Asking, Backend, Visit } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { misses } from '~/backend/server/links/misses'
import { keepShort } from '~/backend/server/readText'
import { readAsk, type Ask } from './ask'
import { callProcedure } from './callProcedure'
import { changeRows } from './changeRows'
import { limitForm } from './limitForm'
import { parseQuery } from './parseQuery'
import { onlyLooking, Problem, problemOf, readOnly } from './problem'
import { readRows } from './readRows'
import { newerSchema, schemaOf, type Schema } from './schemaCache'
import { waitRefusals } from '~/backend/server/plainWords'

/** Problems with names, which a schema that changed in the meantime solves. */
const aboutNames = new Set(['PGRST200', 'PGRST201', 'PGRST202', 'PGRST204', 'PGRST205', '42703', '42P01', '42883'])

/** Changes that come back are looked at before they stay, and so are those of which only some may happen. */
function transactionFor({ method, path, preferences }: Ask): 'read' | 'once' | 'transaction' {
  if (method === 'GET' || method === 'HEAD') return 'read'
  const isLookedAt = preferences.returns === 'rows' || preferences.maxAffected !== undefined
  return isLookedAt || path.startsWith('rpc/') ? 'transaction' : 'once'
}

/** Tables, views and procedures over HTTP, under the rights of whoever asks. */
export async function answerRest(
  { request, url, from }: Omit<Visit, 'request'> & { request: Asking },
  backend: Pick<Backend, 'database' | 'secrets'>,
): Promise<Response> {
  const { database, secrets } = backend
  const caller = callerOf(request, secrets.signingKey, from)
  if (!caller) return new Problem(401, 'PGRST301', sessionEnded).answer()
  if (caller.role === 'anon') keepShort(request)
  try {
    const ask = await readAsk(request, url)
    const answerWith = (schema: Schema) =>
      database[transactionFor(ask)](caller, (sql) => answer(ask, schema, sql, caller.role === 'anon'))
    const schema = await schemaOf(database)
    limitForm(ask, schema, caller)
    const isOpening = ask.path === 'rpc/open_link'
    if (isOpening && !misses.take(from)) throw new Problem(429, 'PT429', waitRefusals.minute)
    const response = await answerWith(schema).catch(async (error: unknown) => {
      const isAboutNames = aboutNames.has(problemOf(error)?.code ?? '')
      const newer = isAboutNames ? await newerSchema(database, schema) : undefined
      if (newer) return answerWith(newer)
      throw error
    })
    if (isOpening && /"success": ?true|"requires_password"/.test(await response.clone().text())) misses.giveBack(from)
    return response
  } catch (error) {
    const problem = problemOf(error, caller.role === 'anon')
    if (!problem) throw error
    // With this code people are told the words.
    if (problem.code === readOnly && caller.claims.support_view) return new Problem(403, 'P0001', onlyLooking).answer()
    if (problem.status >= 500) console.error(`[backend] ${request.method} ${url.pathname}: ${problem.message}`)
    return problem.answer()
  }
}

async function answer(ask: Ask, schema: Schema, sql: Sql, isVisitor: boolean): Promise<Response> {
  const { method, path } = ask
  const isCall = path.startsWith('rpc/')
  const methods = isCall ? ['GET', 'HEAD', 'POST'] : ['GET', 'HEAD', 'POST', 'PATCH', 'DELETE']
  if (!methods.includes(method)) throw new Problem(405, 'PGRST117', `Unsupported HTTP method: ${method}`)
  if (isCall) return callProcedure(ask, path.slice('rpc/'.length), schema, sql, isVisitor)
  const table = schema.tables.get(path)
  if (!table) throw new Problem(404, 'PGRST205', `Could not find the table 'public.${path}' in the schema cache`)
  const query = parseQuery(ask.search)
  return method === 'GET' || method === 'HEAD' ? readRows(ask, sql, table, query) : changeRows(ask, sql, table, query)
}
