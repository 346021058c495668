import * as v from 'valibot'
import { contactOf } from '~/backend/functions/growth/customers/contactOf'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { openLink, type OpenLink, perMinute } from '~/backend/server/links/openLink'
import { textsIn } from '~/backend/server/texts/textsIn'
import type { Translate } from '~/packages/core/translations'
import { defaultUploadPolicy } from '~/packages/core/forms/uploadPolicy'
import { validateEmailAddress } from '~/packages/core/forms/typedAddresses'
import { readBotFor } from './chat/readBot'
import { passFor } from './forms/passes'
import { filesThere, storeVisitorFile } from './forms/visitorFile'

const tries = perMinute(40)
const most = 15
const line = v.optional(v.pipe(v.string(), v.trim(), v.maxLength(300)), '')
const upload = v.object({
  token: v.string(),
  /** As base64, with or without what a data address has before it. */
  fileData: v.string(),
  fileName: v.pipe(v.string(), v.maxLength(300)),
  fileType: v.optional(v.string()),
})
const submit = v.object({
  token: v.string(),
  job_details: v.object({
    description: v.pipe(v.string(), v.trim(), v.nonEmpty('Please describe the job first.'), v.maxLength(10_000)),
    service_type: line,
    address: line,
    preferred_dates: line,
    contact: v.optional(v.object({ name: line, email: line, phone: line }), {}),
  }),
  attachments: v.optional(
    v.pipe(v.array(v.object({ url: v.pipe(v.string(), v.maxLength(400)) })), v.maxLength(most)),
    [],
  ),
})
type Job = v.InferOutput<typeof submit>['job_details']

const view = `
  select l.ticket_id is not null as "isSent",
    internal.workspace_signs(w) as workspace,
    jsonb_build_object('name', coalesce(c.full_name, ''), 'email', coalesce(c.email, ''), 'phone', coalesce(c.phone, c.mobile, '')) as contact
  from intake_links l join workspaces w on w.id = l.workspace_id left join hub_deals d on d.id = l.deal_id
    left join hub_contacts c on c.id = coalesce(l.contact_id, d.contact_id)
  where l.id = $1`

/** The page as it stands, with a pass for questions to the bot of the company. */
async function show(call: FunctionCall, link: OpenLink) {
  const [[page], bot] = await Promise.all([
    call.asService((sql) => sql.query<{ isSent: boolean }>(view, [link.id])),
    call.asService((sql) => readBotFor(sql, link.workspace_id)),
  ])
  const chat = bot && {
    workspaceId: link.workspace_id,
    siteToken: passFor(call.backend.secrets, 'intake chat', link.id),
    name: bot.name,
  }
  return { ...page!, chat }
}

/** As the company reads it, in the words of the form. */
function wordsOf(t: Translate, { description, service_type, address, preferred_dates, contact }: Job): string {
  const facts = [
    [t('intake:kind', 'Kind of job'), service_type],
    [t('intake:address', 'Where'), address],
    [t('intake:dates', 'When would it suit you?'), preferred_dates],
    [t('intake:phone', 'Phone'), contact.phone],
  ].flatMap(([name, fact]) => (fact ? [`${name}: ${fact}`] : []))
  return [description, facts.join('\n')].filter(Boolean).join('\n\n')
}

type Linked = {
  ticket_id: string | null
  deal_id: string | null
  contact_id: string | null
  deal: string | null
  created_by: string | null
  language: string | null
}

/** The contact whom the link names; without one whoever has written. */
async function customerOf(sql: Sql, link: OpenLink, { contact_id, created_by }: Linked, { contact }: Job) {
  const email = contact.email?.toLowerCase()
  if (contact_id || !email) return contact_id
  const person = { name: contact.name, email, phone: contact.phone, source: 'Job request', ownerId: created_by }
  return contactOf(sql, { workspaceId: link.workspace_id, ...person })
}

async function take(call: FunctionCall, link: OpenLink, { job_details, attachments }: v.InferOutput<typeof submit>) {
  const { contact } = job_details
  const { error } = validateEmailAddress(contact.email ?? '')
  if (error) throw new FunctionProblem(400, error)
  return call.asService(async (sql) => {
    const [linked] = await sql.query<Linked>(
      `select l.ticket_id, l.deal_id, coalesce(l.contact_id, d.contact_id) as contact_id, d.name as deal, l.created_by,
         internal.language_of(l.workspace_id) as language
       from intake_links l left join hub_deals d on d.id = l.deal_id where l.id = $1 for update of l`,
      [link.id],
    )
    // Sent twice it is still one request.
    if (!linked || linked.ticket_id) return { success: true as const }
    const names = [...new Set(attachments.map(({ url }) => url))]
    const files = await filesThere(sql, folderOf(link), names)
    const customer = await customerOf(sql, link, linked, job_details)
    const t = textsIn(linked.language)
    const subject = linked.deal
      ? t('letters:job.forDeal', 'Job for {{deal}}', { deal: linked.deal })
      : job_details.description.split('\n')[0]!.slice(0, 120)
    const [ticket] = await sql.query<{ id: string }>(
      `insert into hub_support_tickets (workspace_id, subject, description, status, category, channel, source, customer_name, customer_email,
         contact_id, company_id, attachments)
       select $1, $2, $3, 'new', 'general', 'form', 'job_intake', coalesce(nullif($4, ''), c.full_name), coalesce(nullif($5, ''), c.email),
         c.id, coalesce((select company_id from hub_deals where id = $8), c.company_id), $7
       from (select) one left join hub_contacts c on c.id = $6 returning id`,
      [
        link.workspace_id,
        subject.slice(0, 300),
        wordsOf(t, job_details),
        contact.name ?? '',
        contact.email ?? '',
        customer,
        JSON.stringify(files.map(({ file }) => file)),
        linked.deal_id,
      ],
    )
    if (linked.deal_id) {
      await sql.query(
        `insert into support_ticket_links (ticket_id, workspace_id, entity_type, entity_id) values ($1, $2, 'deal', $3)`,
        [ticket!.id, link.workspace_id, linked.deal_id],
      )
    }
    await sql.query('update intake_links set ticket_id = $2 where id = $1', [link.id, ticket!.id])
    return { success: true as const }
  })
}

const folderOf = ({ id, workspace_id }: OpenLink) => `${workspace_id}/intake/${id}/`

/** By a link of their own a customer describes a job: `action` in the address shows the page, takes a file, or the request. */
export default edgeFunction(async (call) => {
  const query = new URL(call.request.url).searchParams
  const link = await openLink(call, 'intake', { link: query.get('token') ?? '' }, tries)
  switch (query.get('action')) {
    case 'upload': {
      const { fileData, fileName } = await readBody(call.request, upload)
      const [stored] = await call.asService((sql) =>
        sql.query<{ count: number }>(
          `select count(*)::int as count from storage.objects where bucket_id = 'form-uploads' and name like $1 || '%'`,
          [folderOf(link)],
        ),
      )
      if ((stored?.count ?? 0) >= 2 * most) throw new FunctionProblem(429, 'Too many files for one request')
      const bytes = Buffer.from(fileData.replace(/^data:[^,]*,/, ''), 'base64')
      const policy = { ...defaultUploadPolicy, maxFiles: most }
      const file = await storeVisitorFile(call.backend, { folder: folderOf(link), name: fileName, bytes, policy })
      return { url: file.storage_key, mimeType: file.content_type, fileName: file.filename }
    }
    case 'submit':
      return take(call, link, await readBody(call.request, submit))
    default:
      return show(call, link)
  }
})
