import * as v from 'valibot'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { readKey } from '~/backend/server/connections/keptKeys'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { askCiralo, ciraloStates } from './ciralo/askCiralo'
import { followJob, writeStep } from './ciralo/followJob'

const wish = v.object({ action: v.picklist(['create', 'status']), ticket_id: v.pipe(v.string(), v.uuid()) })

type Ticket = {
  workspace_id: string
  ticket_number: string
  subject: string
  description: string | null
  priority: string | null
  page: string | null
  ciralo_job_id: string | null
  ciralo_status: string | null
}
const read = `
  select t.workspace_id, ticket_number, subject, description, priority, custom_fields ->> 'page_url' as page, ciralo_job_id, ciralo_status
  from hub_support_tickets t left join support_ciralo_jobs j on j.ticket_id = t.id
  where t.id = $1 and t.workspace_id in (select my_workspaces('support', $2))`

type Settings = { service_address: string; ciralo_project_id: string | null; ciralo_project_tag: string | null }
const settingsOf = `
  select service_address, ciralo_project_id, ciralo_project_tag from support_ciralo_settings
  where workspace_id = $1 and enabled and service_address is not null`

/** Of two who hand a ticket over at once, one does. What was cut off before the service answered is begun again. */
const claim = `
  insert into support_ciralo_jobs as j (ticket_id, created_by) values ($1, $2)
  on conflict (ticket_id) do update set ciralo_status = 'created', ciralo_job_id = null, message = null
    where j.ciralo_status = 'failed' or (j.ciralo_job_id is null and j.updated_at < now() - interval '1 minute')
  returning id`

/** Hands the error that a ticket reports to the service that fixes it, and asks how far that is. */
export default edgeFunction(async ({ request, userId, asCaller, asService, backend }) => {
  const { action, ticket_id } = await readBody(request, wish)
  const level = action === 'create' ? 'contribute' : 'view'
  const [ticket] = await asCaller((sql) => sql.query<Ticket>(read, [ticket_id, level]))
  if (!ticket) throw new FunctionProblem(404, 'Ticket not found')
  const { workspace_id: workspaceId, ciralo_job_id: jobId, ciralo_status } = ticket
  const { settings, key } = await asService(async (sql) => {
    const [found] = await sql.query<Settings>(settingsOf, [workspaceId])
    return { settings: found, key: await readKey(sql, backend, workspaceId, 'ciralo') }
  })
  if (!settings || !key?.api_key) throw new ConnectionProblem('missing', 'Ciralo')
  const { service_address: address, ciralo_project_id: project_id, ciralo_project_tag: project_tag } = settings
  if (action === 'create') {
    const [claimed] = await asService((sql) => sql.query(claim, [ticket_id, userId]))
    if (!claimed) return { ciralo_status: ciralo_status ?? 'created' }
    // Who asked is nobody's business there.
    const { ticket_number, subject, description, priority, page } = ticket
    const job = { id: ticket_id, number: ticket_number, subject, description, priority, page }
    const id = await askCiralo(address, key.api_key, { project_id, project_tag, ticket: job })
      .then((answer) => {
        if (answer.id) return String(answer.id)
        throw new FunctionProblem(502, 'Ciralo did not say which job this is')
      })
      .catch(async (error: unknown) => {
        await asService((sql) => sql.query('delete from support_ciralo_jobs where ticket_id = $1', [ticket_id]))
        throw error
      })
    await asService(async (sql) => {
      await sql.query('update support_ciralo_jobs set ciralo_job_id = $2 where ticket_id = $1', [ticket_id, id])
      await sql.query(writeStep, [ticket_id, 'created', null])
    })
    return { ciralo_status: 'created' }
  }
  if (!jobId) return { ciralo_status }
  const { status } = await askCiralo(`${address.replace(/\/$/, '')}/${encodeURIComponent(jobId)}`, key.api_key)
  // Where calls of the service do not reach this copy, the ticket follows all the same.
  if (status && ciraloStates.includes(status)) {
    await asService((sql) => followJob(sql, backend, { workspaceId, jobId, status }))
  }
  const [now] = await asCaller((sql) => sql.query<Ticket>(read, [ticket_id, level]))
  return { ciralo_status: now?.ciralo_status ?? ciralo_status }
})
