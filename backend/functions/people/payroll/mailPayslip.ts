import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import { letterIn } from '~/packages/core/languages/letterIn'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { saveObject } from '~/backend/server/storage/storedObject'
import { storedDetails } from '~/backend/server/storage/upload'
import { printedPayslip } from './printedPayslip'

/** The work address of whoever has left is closed. */
const find = `
  select p.workspace_id as "workspaceId", p.employee_name as name, r.status, r.entity_id as "entityId",
    coalesce(case when e.end_date < internal.today_of(e.user_id) then nullif(btrim(h.personal_email), '') end, e.email) as email,
    coalesce((select locale from profiles where user_id = e.user_id), internal.language_at(p.workspace_id, e.email, $2)) as language,
    internal.country_of(p.workspace_id) as home
  from payslips p join employees e on e.id = p.employee_id join pay_runs r on r.id = p.pay_run_id left join hr_profiles h on h.user_id = e.user_id
  where p.id = $1 for update of p`
type Found = {
  workspaceId: string
  /** Which of several companies pays. */
  entityId: string | null
  name: string
  email: string | null
  language: string | null
  home: string | null
  status: string
}

/** The person finds the file again just as it was sent, and one that is sent later takes its place. Answers whose place it took. */
async function keepFile(sql: Sql, { files }: Backend, name: string, content: Blob): Promise<string | null> {
  const { version, size } = await files.store(content.stream(), content.size)
  const metadata = storedDetails(content.type, size, 'max-age=0', version)
  const object = { owner_id: null, version, metadata, user_metadata: {} }
  return (await saveObject(sql, { bucket: 'payslips', name }, object, true)).replaced
}

/** Sends a payslip to its person, and answers to which address. `replaced` is the file that it took the place of. */
export async function mailPayslip(
  sql: Sql,
  backend: Backend,
  payslipId: string,
  { userId, personalMessage = '' }: { userId: string | null; personalMessage?: string },
) {
  const [found] = await sql.query<Found>(find, [payslipId, userId])
  const letter = letterIn(found?.language, found?.home)
  const printed = await printedPayslip(sql, payslipId, letter)
  if (!found || !printed) throw new FunctionProblem(404, 'This payslip no longer exists')
  if (!['approved', 'processing', 'paid'].includes(found.status)) {
    throw new FunctionProblem(409, 'Approve this pay run before its payslips are sent')
  }
  const { workspaceId, entityId, email, name } = found
  if (!email) throw new FunctionProblem(422, `${name} has no email address`)
  const { t } = letter
  const { period } = printed
  const title = t('letters:payslip.file', 'Payslip {{period}}', { period })
  const file = { name: `${title}.pdf`, content: printed.content }
  const path = `${workspaceId}/payslips/${payslipId}/payslip.pdf`
  const replaced = await keepFile(sql, backend, path, file.content)
  const attached = t('letters:payslip.text', 'Your payslip for {{period}} is attached.', { period })
  await sendToCustomer(
    sql,
    workspaceId,
    email,
    {
      subject: t('letters:payslip.subject', 'Your payslip for {{period}}', { period }),
      text: [personalMessage, attached].filter(Boolean).join('\n\n'),
      attachments: [await keepMailFile(sql, backend, workspaceId, file)],
      writer: userId,
      entityId,
    },
    ['hr'],
  )
  await sql.query(
    'update payslips set is_released = true, sent_at = now(), sent_to = $2, file_path = $3 where id = $1',
    [payslipId, email, path],
  )
  const details = { recipient_email: email, personal_message_included: personalMessage !== '' }
  await sql.query(
    `insert into activity_log (workspace_id, user_id, action, details) values ($1, $2, 'payslip_sent',
      jsonb_build_object('category', 'hr', 'entity_type', 'payslip', 'entity_id', $3::text, 'entity_name', $4::text) || $5::jsonb)`,
    [workspaceId, userId, payslipId, name, JSON.stringify(details)],
  )
  return { email, replaced }
}
