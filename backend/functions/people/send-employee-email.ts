import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { letterTo } from '~/backend/server/mail/letterTo'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'

const id = v.pipe(v.string(), v.uuid())
const words = (most: number) => v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(most))
const body = v.object({ workspaceId: id, employeeId: id, subject: words(300), message: words(10_000) })

const find = `
  select e.email, w.slug, exists (select from memberships m where m.workspace_id = e.workspace_id and m.user_id = e.user_id and is_live(m)) as "canOpen"
  from employees e join workspaces w on w.id = e.workspace_id
  where e.id = $1 and e.workspace_id = $2 and e.workspace_id in (select my_workspaces('hr', 'manage'))`

/** HR writes to somebody at the address in their record, with the way to their own page. */
export default edgeFunction(async (call) => {
  const { workspaceId, employeeId, subject, message } = await readBody(call.request, body)
  const [person] = await call.asCaller((sql) =>
    sql.query<{ email: string | null; slug: string | null; canOpen: boolean }>(find, [employeeId, workspaceId]),
  )
  if (!person) throw new FunctionProblem(403, 'Only HR can write to this person')
  const { email, slug, canOpen } = person
  if (!email) throw new FunctionProblem(422, 'There is no email address in this record')
  if (!canOpen) throw new FunctionProblem(409, 'Has no account here yet. An administrator can invite them')
  const href = `${call.backend.address}/ops/member${slug ? `?workspace=${encodeURIComponent(slug)}` : ''}`
  await call.asService(async (sql) => {
    const { t } = await letterTo(sql, workspaceId, email, { sender: call.userId })
    const link = { label: t('letters:openOwnHr', 'Open My HR'), href }
    const letter = { subject, text: message, link, writer: call.userId }
    await sendToCustomer(sql, workspaceId, email, letter, ['hr'])
  })
  return { sent: true }
})
