import * as v from 'valibot'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { answerOnce } from '~/backend/server/functions/answerOnce'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'
import { text, type Text } from '~/packages/core/text'
import { plainPaper } from './sending/invoicePdf'
import { inNameOf, paperFile, sendPaper, writtenMail } from './sending/sendPaper'

const { to, subject, message } = writtenMail
const body = v.object({
  kind: v.picklist(['purchase_order', 'customer_statement', 'credit_note']),
  /** The order, or the customer whose statement it is. */
  id: v.pipe(v.string(), v.uuid()),
  /** Whose statement it is, where the workspace has several companies. Other papers know it. */
  entityId: v.nullish(v.pipe(v.string(), v.uuid())),
  ...writtenMail,
  // Nobody else knows what it says.
  to: v.nonOptional(to),
  subject: v.nonOptional(subject),
  message: v.nonOptional(message),
  /** As the file is called. */
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(150)),
})

type Found = {
  workspace_id: string
  contact_id: string | null
  company_id: string | null
  seller: string
  entity_id?: string | null
}
type Kind = {
  /** Finds it for those who may send it, with whom it is for. */
  find: string
  /** From whose mailbox it leaves. */
  departments: string[]
  /** What follows. */
  afterwards?: string
  /** Whether that notes in which language it went out. */
  keepsLanguage?: boolean
  /** Its page for the customer. */
  link?: { label: Text; path: string }
}

const kinds: Record<v.InferOutput<typeof body>['kind'], Kind> = {
  purchase_order: {
    find: `select o.workspace_id, o.company_id, null as contact_id, coalesce(e.legal_name, e.entity_name, w.name) as seller, e.id as entity_id
      from erp_purchase_orders o join workspaces w on w.id = o.workspace_id left join equity_entities e on e.id = o.entity_id
      where o.id = $1 and o.status <> 'cancelled' and o.workspace_id in (select my_workspaces('sales', 'contribute'))`,
    departments: ['operations', 'finance'],
    afterwards: `select set_purchase_order_status(id, 'sent') from erp_purchase_orders where id = $1 and status = 'draft'`,
  },
  customer_statement: {
    find: `select c.workspace_id, c.company_id, c.contact_id, w.name as seller
      from (select workspace_id, id as company_id, null::uuid as contact_id from hub_companies where id = $1
        union all select workspace_id, company_id, id from hub_contacts where id = $1) c join workspaces w on w.id = c.workspace_id
      where w.id in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute'))`,
    departments: ['finance', 'sales'],
  },
  credit_note: {
    find: `select c.workspace_id, c.company_id, c.contact_id, coalesce(e.legal_name, e.entity_name, w.name) as seller, e.id as entity_id
      from credit_notes c join workspaces w on w.id = c.workspace_id left join equity_entities e on e.id = c.entity_id
      where c.id = $1 and c.status <> 'voided'
        and w.id in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute'))`,
    departments: ['finance', 'sales'],
    afterwards: 'update credit_notes set sent_at = now(), language = $2 where id = $1',
    keepsLanguage: true,
    link: { label: text('letters:credit.view', 'View credit note'), path: '/p/c/' },
  },
}

/** As the page has drawn it, else as the server can. */
type Wanted = { kind: string; id: string; paper?: string; letter: Letter }
async function fileOf(sql: Sql, backend: Backend, { kind, id, paper, letter }: Wanted) {
  if (paper) return paperFile(paper)
  if (kind === 'credit_note') return plainPaper(sql, backend, 'credit_note', id, letter)
  throw new FunctionProblem(422, 'The file of this paper is missing')
}

/** Mails a paper to its customer or supplier as a file. */
export default edgeFunction(async (call) => {
  const { kind, id, entityId, name, request_id, ...wish } = await readBody(call.request, body)
  const { backend } = call
  const { find, departments, afterwards, keepsLanguage, link } = kinds[kind]
  const [found] = await call.asCaller((sql) => sql.query<Found>(find, [id]))
  if (!found) throw new FunctionProblem(403, 'You may not send this')
  const [place] = await call.asService((sql) =>
    sql.query<{ home: string | null }>('select internal.country_of($1) as home', [found.workspace_id]),
  )
  const letter = letterIn(wish.language, place?.home)
  const send = () =>
    inNameOf(call, wish, async (sql, { cc, bcc, html, from, paper }) => {
      const secret = link && (await linkSecret(sql, backend.secrets, { kind, id }))
      await sendPaper(sql, backend, {
        to: wish.to,
        cc,
        bcc,
        from,
        subject: wish.subject,
        text: wish.message,
        html,
        file: { name: `${name}.pdf`, content: await fileOf(sql, backend, { kind, id, paper, letter }) },
        link: link && {
          label: letter.t(link.label.key, link.label.english),
          href: `${backend.address}${link.path}${secret}`,
        },
        letter,
        workspaceId: found.workspace_id,
        seller: found.seller,
        entityId: kind === 'customer_statement' ? entityId : found.entity_id,
        customer: found,
        departments,
      })
      if (afterwards) await sql.query(afterwards, keepsLanguage ? [id, letter.language] : [id])
    })
  return answerOnce(call, request_id, async () => {
    await send()
    return { email: wish.to.join(', ') }
  })
})
