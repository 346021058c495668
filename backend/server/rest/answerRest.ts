import { callerOf } from '~/backend/server/auth/tokens'
import type { Backend, Visit } from '~/backend/server/backend'

const name = /^[a-z_][a-z0-9_]*$/

function refuse(status: number, code: string, message: string): Response {
  return Response.json({ code, message, details: null, hint: null }, { status })
}

export async function answerRest({ request, url }: Visit, backend: Backend): Promise<Response> {
  const caller = callerOf(request, backend.secrets.signingKey)
  if (!caller) return refuse(401, 'PGRST301', 'The access token is not valid')
  const table = url.pathname.slice('/rest/v1/'.length)
  const columns = (url.searchParams.get('select') ?? '*').split(',')
  const order = url.searchParams.get('order')?.split('.')[0]
  const filters = [...url.searchParams].filter(([key]) => key !== 'select' && key !== 'order')
  const names = [table, ...columns, ...(order ? [order] : []), ...filters.map(([key]) => key)]
  if (request.method !== 'GET' || !names.every((text) => text === '*' || name.test(text))) {
    return refuse(400, 'PGRST100', 'The request cannot be read')
  }
  const where = filters.map(([key], index) => `"${key}" = $${index + 1}`).join(' and ')
  const text = `select ${columns} from "${table}" ${where && `where ${where}`} ${order ? `order by "${order}"` : ''}`
  const values = filters.map(([, value]) => value.replace(/^eq\./, ''))
  const rows = await backend.database.transaction(caller, (sql) => sql.query(text, values))
  return Response.json(rows)
}
