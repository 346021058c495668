import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { addDomain } from './domains/addDomain'
import { checkDomain } from './domains/checkDomain'
import { provisionMailbox } from './domains/provisionMailbox'

const body = v.object({
  action: v.picklist(['list_domains', 'add_domain', 'check_domain', 'remove_domain', 'provision_department_mailbox']),
  workspaceId: v.pipe(v.string(), v.uuid()),
  data: v.optional(
    v.object({
      domain: v.optional(v.pipe(v.string(), v.maxLength(1000)), ''),
      domainId: v.optional(v.string(), ''),
      department: v.optional(v.pipe(v.string(), v.regex(/^[a-z]{2,30}$/))),
    }),
    {},
  ),
})

/** The mail of a workspace, for its administrators. */
export default edgeFunction(async (call) => {
  if (!call.userId) throw new FunctionProblem(401, 'Nobody is signed in')
  const { action, workspaceId, data } = await readBody(call.request, body)
  const [place] = await call.asCaller((sql) =>
    sql.query(`select from my_workspaces('admin', 'manage') id where id = $1`, [workspaceId]),
  )
  if (!place) throw new FunctionProblem(403, 'Only administrators manage the mail of a workspace')
  if (action === 'add_domain') return { domain: await addDomain(call, workspaceId, data.domain) }
  if (action === 'check_domain') return { domain: await checkDomain(call, workspaceId, data.domainId) }
  if (action === 'provision_department_mailbox') {
    if (!data.department) throw new FunctionProblem(400, 'department: say which department is meant')
    return { mailbox: await provisionMailbox(call, workspaceId, data.department) }
  }
  return call.asService(async (sql) => {
    if (action === 'remove_domain') {
      await sql.query('delete from email_domains where workspace_id = $1 and id::text = $2', [
        workspaceId,
        data.domainId,
      ])
    }
    const domains = 'select * from email_domains where workspace_id = $1 order by created_at desc'
    return { domains: await sql.query(domains, [workspaceId]) }
  })
})
