import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { linkSecret } from '~/backend/server/links/linkSecret'
import { keepCustomerAddress } from '~/backend/server/mail/keepCustomerAddress'
import { keepLanguage } from '~/backend/server/mail/letterTo'
import { mailable } from '~/backend/server/mail/mailable'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { fromSeller, greeting } from '~/packages/core/documents/buildInvoiceEmailMessage'
import { givenName } from '~/packages/core/mail/fillNames'
import { letterIn, type Letter } from '~/packages/core/languages/letterIn'
import { markOf } from '~/backend/server/links/marks'

const address = v.pipe(v.string(), v.trim(), v.toLowerCase(), mailable(), v.maxLength(254))
const body = v.object({
  id: v.pipe(v.string(), v.uuid()),
  /** The page as the customer will read it. */
  html: v.pipe(v.string(), v.nonEmpty(), v.maxLength(4_000_000)),
  /** Of the page and its mails. */
  language: v.optional(v.pipe(v.string(), v.maxLength(10))),
  personalMessage: v.optional(v.pipe(v.string(), v.trim(), v.maxLength(20_000))),
  additionalRecipients: v.optional(v.pipe(v.array(address), v.maxLength(20))),
  /** Who is asked to sign, each by a link of their own. */
  signers: v.optional(
    v.pipe(v.array(v.object({ name: v.pipe(v.string(), v.trim()), email: address })), v.maxLength(20)),
  ),
})

type Found = {
  workspace_id: string
  status: string
  title: string
  document_type: string
  is_over: boolean
  is_nameless: boolean
  last_day: string | null
  email: string | null
  full_name: string | null
  company: string | null
  seller: string
  contact_id: string | null
  company_id: string | null
  language: string | null
  /** Of the company. */
  home: string | null
  deal_id: string | null
  entity_id: string | null
}

const find = `
  select p.workspace_id, p.status, p.title, p.document_type, internal.has_nameless(p.items) as is_nameless,
    coalesce(p.valid_until < now(), false) as is_over, (p.valid_until at time zone internal.zone_of(p.workspace_id))::date::text as last_day,
    p.contact_id, p.company_id, p.deal_id, p.entity_id, nullif(btrim(c.email), '') as email, c.full_name,
    (select name from hub_companies where id = p.company_id) as company,
    coalesce(e.legal_name, e.entity_name, w.name) as seller, internal.paper_language(p.contact_id, p.company_id, p.created_by) as language,
    internal.country_of(w.id) as home
  from hub_proposals p join workspaces w on w.id = p.workspace_id left join hub_contacts c on c.id = p.contact_id
    left join equity_entities e on e.id = p.entity_id
  where p.id = $1 for update of p`

/** The envelope that shows who has signed so far. */
async function makeEnvelope(sql: Sql, id: string, found: Found, signers: { name: string; email: string }[]) {
  const { contact_id, company_id, deal_id } = found
  const metadata = { source_type: 'proposal', proposal_id: id, contact_id, company_id, deal_id }
  const [envelope] = await sql.query<{ id: string }>(
    `insert into inkvalor_envelopes (workspace_id, created_by, name, status, sent_at, metadata)
     select workspace_id, created_by, title, 'sent', now(), $2 from hub_proposals where id = $1 returning id`,
    [id, metadata],
  )
  return sql.query<{ id: string; name: string; email: string }>(
    `insert into inkvalor_envelope_signers (envelope_id, name, email, recipient_type, order_index)
     select $1, coalesce(nullif(s.name, ''), s.email), s.email, 'signer', place
     from rows from (jsonb_to_recordset($2::jsonb) as (name text, email text)) with ordinality as s (name, email, place)
     returning id, name, email`,
    [envelope!.id, JSON.stringify(signers)],
  )
}

/**
 * Mails a proposal with the link to it and marks it as sent: both, or neither, so that it stays a draft after a failure. One that
 * is sent already is not sent again.
 */
export default edgeFunction(async (call) => {
  const {
    id,
    html,
    language,
    personalMessage,
    additionalRecipients = [],
    signers = [],
  } = await readBody(call.request, body)
  const right = signers.length > 0 ? 'members' : 'sales'
  const [may] = await call.asCaller((sql) =>
    sql.query(`select from hub_proposals where id = $1 and workspace_id in (select my_workspaces($2, 'contribute'))`, [
      id,
      right,
    ]),
  )
  if (!may) {
    throw new FunctionProblem(
      403,
      signers.length > 0 ? 'Only admins can send documents for signature.' : 'You may not send this proposal',
    )
  }
  return call.asService(async (sql) => {
    const [found] = await sql.query<Found>(find, [id])
    if (!found) throw new FunctionProblem(404, 'This proposal no longer exists')
    if (found.status !== 'draft') return { wasSent: true }
    if (found.is_over) throw new FunctionProblem(422, 'This proposal is no longer valid. Choose a later day')
    if (found.is_nameless) throw new FunctionProblem(422, 'Say what is sold: a line has a price and no words')
    const own = found.email ? [found.email.toLowerCase()] : []
    const to = signers.length > 0 ? signers.map(({ email }) => email) : [...new Set([...own, ...additionalRecipients])]
    if (to.length === 0) {
      throw new FunctionProblem(422, 'Nobody would get this proposal. Add a contact with an email address, or type one')
    }
    const secret = await linkSecret(sql, call.backend.secrets, { kind: 'proposal', id })
    const href = `${call.backend.address}/p/proposal/${secret}`
    // First, so that the envelope counts as one of this sending.
    const written = letterIn(language ?? found.language, found.home)
    await sql.query(
      `update hub_proposals set status = 'sent', sent_at = now(), page_html = $2, language = $3 where id = $1`,
      [id, html, written.language],
    )
    const asked = signers.length > 0 ? await makeEnvelope(sql, id, found, signers) : undefined
    const mails = asked
      ? asked.map((one) => ({
          ...one,
          href: `${href}?signer=${markOf(call.backend.secrets, 'proposal signer', one.id)}`,
        }))
      : to.map((email) => ({
          email,
          href,
          name: email === own[0] ? givenName(found.full_name, email, found.company) : null,
        }))
    for (const mail of mails) {
      const { subject, text } = letter(found, mail, written, personalMessage, asked !== undefined)
      const link = { label: labelOf(found, written, asked !== undefined), href: mail.href }
      // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
      await sendToCustomer(
        sql,
        found.workspace_id,
        mail.email,
        { subject, text, link, writer: call.userId, entityId: found.entity_id },
        ['sales', 'support'],
      )
    }
    await keepLanguage(sql, found.workspace_id, to, written)
    if (signers.length === 0) await keepCustomerAddress(sql, found, to)
    await sql.query(
      `insert into hub_proposal_events (proposal_id, kind, created_by, details) values ($1, 'sent', $2, $3)`,
      [id, call.userId, { to, message: personalMessage || null }],
    )
    await sql.query(
      `insert into hub_business_timeline (workspace_id, entity_type, entity_id, activity_type, title, description, actor_id,
         related_contact_id, related_company_id, related_deal_id)
       values ($1, 'proposal', $2, 'proposal_sent', $3, $4, $5, $6, $7, $8)`,
      [
        found.workspace_id,
        id,
        `Proposal sent: ${found.title}`,
        to.join(', '),
        call.userId,
        found.contact_id,
        found.company_id,
        found.deal_id,
      ],
    )
    return { wasSent: false, to }
  })
})

function labelOf({ document_type }: Found, { t }: Letter, isToSign: boolean): string {
  if (isToSign) return t('letters:signing.read', 'Read and sign')
  return document_type === 'quote'
    ? t('letters:proposal.readQuote', 'Read the quote')
    : t('letters:proposal.read', 'Read the proposal')
}

type Mail = { name: string | null; href: string }

function letter(found: Found, { name, href }: Mail, { t, day }: Letter, own = '', isToSign = false) {
  const { title, seller, last_day } = found
  const what = isToSign
    ? t('letters:proposal.sign', 'Please read and sign “{{title}}”:', { title })
    : found.document_type === 'quote'
      ? t('letters:proposal.quote', 'Here is our quote “{{title}}”:', { title })
      : t('letters:proposal.here', 'Here is our proposal “{{title}}”:', { title })
  const until = last_day && t('letters:proposal.until', 'It is valid until {{day}}.', { day: day(last_day) })
  const end = `${t('letters:regards', 'Best regards,')}\n${seller}`
  const text = [own || greeting(t, name), what, href, until, own ? '' : end]
  return { subject: fromSeller(t, title, seller), text: text.filter(Boolean).join('\n\n') }
}
