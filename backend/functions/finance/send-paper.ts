import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { inNameOf, paperFile, sendPaper, writtenMail } from './sending/sendPaper'

const { to, subject, message, paper } = writtenMail
const body = v.object({
  kind: v.picklist(['purchase_order', 'customer_statement']),
  /** The order, or the customer whose statement it is. */
  id: v.pipe(v.string(), v.uuid()),
  ...writtenMail,
  // Nobody else knows what it says.
  to: v.nonOptional(to),
  subject: v.nonOptional(subject),
  message: v.nonOptional(message),
  paper: v.nonOptional(paper),
  /** As the file is called. */
  name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(150)),
})

type Found = { workspace_id: string; contact_id: string | null; company_id: string | null; seller: string }

/** Who may send a paper, for whom it is, from whose mailbox it leaves, and what follows. */
const kinds = {
  purchase_order: {
    find: `select o.workspace_id, o.company_id, null as contact_id, coalesce(e.legal_name, e.entity_name, w.name) as seller
      from erp_purchase_orders o join workspaces w on w.id = o.workspace_id left join equity_entities e on e.id = o.entity_id
      where o.id = $1 and o.status <> 'cancelled' and o.workspace_id in (select my_workspaces('sales', 'contribute'))`,
    departments: ['operations', 'finance'],
    then: `select set_purchase_order_status(id, 'sent') from erp_purchase_orders where id = $1 and status = 'draft'`,
  },
  customer_statement: {
    find: `select c.workspace_id, c.company_id, c.contact_id, w.name as seller
      from (select workspace_id, id as company_id, null::uuid as contact_id from hub_companies where id = $1
        union all select workspace_id, company_id, id from hub_contacts where id = $1) c join workspaces w on w.id = c.workspace_id
      where w.id in (select my_workspaces('finance', 'contribute') union select my_workspaces('sales', 'contribute'))`,
    departments: ['finance', 'sales'],
    then: undefined,
  },
}

/** Mails a paper to its customer or supplier as a file. */
export default edgeFunction(async (call) => {
  const { kind, id, name, ...wish } = await readBody(call.request, body)
  const { find, departments, then } = kinds[kind]
  const [found] = await call.asCaller((sql) => sql.query<Found>(find, [id]))
  if (!found) throw new FunctionProblem(403, 'You may not send this')
  await inNameOf(call, wish, async (sql, { message: text, paper: file, ...written }) => {
    await sendPaper(sql, call.backend, {
      ...written,
      to: wish.to,
      subject: wish.subject,
      text: wish.message,
      file: { name: `${name}.pdf`, content: paperFile(wish.paper) },
      workspaceId: found.workspace_id,
      seller: found.seller,
      customer: found,
      departments,
    })
    if (then) await sql.query(then, [id])
  })
  return { email: wish.to.join(', ') }
})
