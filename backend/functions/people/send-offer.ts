import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { textOf } from '~/packages/core/markup/textOf'

const body = v.object({
  offerId: v.pipe(v.string(), v.uuid()),
  subject: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300)),
})

const mayRead = `select from candidate_offers where id = $1 and workspace_id in (select my_workspaces('hr', 'manage'))`
const find = `
  select o.workspace_id, o.letter_html, o.status, c.email, o.entity_id as "entityId"
  from candidate_offers o join candidates c on c.id = o.candidate_id
  where o.id = $1 for update of o`
type Found = {
  workspace_id: string
  letter_html: string | null
  status: string
  email: string | null
  entityId: string | null
}

const plainText = (html: string) =>
  textOf(html, (tag) => (tag === '<li>' ? '• ' : /^<(?:br|\/(?:p|li|h\d|ul))\b/.test(tag) ? '\n' : ''))

/** Mails an offer to the candidate. It counts as sent once the mail is on its way, and stays a draft if that fails. */
export default edgeFunction(async (call) => {
  const { offerId, subject } = await readBody(call.request, body)
  const seen = await call.asCaller((sql) => sql.query(mayRead, [offerId]))
  if (seen.length === 0) throw new FunctionProblem(403, 'Only HR can send offers')
  return call.asService(async (sql) => {
    const [offer] = await sql.query<Found>(find, [offerId])
    if (!offer?.email) throw new FunctionProblem(422, 'This candidate has no email address')
    if (!offer.letter_html) throw new FunctionProblem(422, 'This offer has no letter')
    // Whoever presses twice sends it once.
    if (offer.status !== 'draft') return { sent: true }
    const { letter_html: html, entityId } = offer
    const letter = { subject, text: plainText(html), html, writer: call.userId, entityId }
    await sendToCustomer(sql, offer.workspace_id, offer.email, letter, ['hr'])
    await sql.query(`update candidate_offers set status = 'sent', sent_at = now() where id = $1`, [offerId])
    return { sent: true }
  })
})
