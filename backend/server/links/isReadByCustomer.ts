import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Programs that look into a mail before its reader does. */
const machines = /bot|crawl|spider|preview|scan|slurp|headless(?!chrome)|facebookexternalhit|curl|wget|python/i

/** Whether somebody outside looks at what a link opens: neither a program nor a colleague. */
export async function isReadByCustomer(
  call: FunctionCall,
  link: { id: string; workspace_id: string | null },
): Promise<boolean> {
  if (machines.test(call.request.headers.get('user-agent') ?? 'bot')) return false
  if (!call.userId) return true
  const [colleague] = await call.asCaller((sql) =>
    sql.query('select from my_workspaces() id where id = $1', [link.workspace_id]),
  )
  return !colleague
}
