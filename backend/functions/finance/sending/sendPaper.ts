import * as v from 'valibot'
import { companyLines } from '~/backend/functions/mail/sending/companyLines'
import { writeAsPerson } from '~/backend/functions/mail/sending/writeAsPerson'
import type { Backend } from '~/backend/server/backend'
import { service, type Sql } from '~/backend/server/database/database'
import { requestId } from '~/backend/server/functions/answerOnce'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { companyLook } from '~/backend/server/mail/companyLook'
import { keepMailFile } from '~/backend/server/mail/keepMailFile'
import { keepCustomerAddress } from '~/backend/server/mail/keepCustomerAddress'
import { keepLanguage } from '~/backend/server/mail/letterTo'
import { mailable } from '~/backend/server/mail/mailable'
import { sendToCustomer } from '~/backend/server/mail/sendToCustomer'
import { paperLinkLine, paperLinkMark } from '~/packages/core/documents/buildInvoiceEmailMessage'
import type { Letter } from '~/packages/core/languages/letterIn'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { mailButton } from '~/packages/core/mail/mailButton'
import { splitSignature, withSignature } from '~/packages/core/mail/signatureBlock'

const addresses = v.pipe(v.array(v.pipe(v.string(), v.trim(), mailable())), v.maxLength(20))

/** What a page says of the mail that takes a paper along. */
export const writtenMail = {
  /** Of this mail: sent again, because the answer was lost, it leaves once. */
  request_id: requestId,
  to: v.optional(v.pipe(addresses, v.minLength(1))),
  cc: v.optional(addresses, []),
  bcc: v.optional(addresses, []),
  /** A copy for whoever sends it. */
  selfCopy: v.optional(v.boolean(), false),
  subject: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(300))),
  message: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(20_000))),
  /** The message with its looks. */
  html: v.optional(v.pipe(v.string(), v.maxLength(60_000))),
  /** In which the mail and its paper are written. */
  language: v.optional(v.pipe(v.string(), v.maxLength(10))),
  /** The paper as the page has drawn it: a PDF file in Base64. */
  paper: v.optional(v.pipe(v.string(), v.startsWith('JVBERi'), v.base64(), v.maxLength(14_000_000))),
}

type Wish = Omit<v.InferOutput<v.ObjectSchema<typeof writtenMail, undefined>>, 'request_id'>

/** Does what sends a paper in the name of the caller, so that each history says who it was. */
export async function inNameOf<Answer>(
  { backend, userId }: FunctionCall,
  { selfCopy, ...written }: Wish,
  send: (sql: Sql, written: Omit<Wish, 'selfCopy'> & { from?: PaperMail['from'] }) => Promise<Answer>,
): Promise<Answer> {
  const inTheirName = { ...service, claims: { ...service.claims, sub: userId } }
  return backend.database.transaction(inTheirName, async (sql) => {
    const [from] = await sql.query<{ id: string; email: string }>('select id, email from auth.users where id = $1', [
      userId,
    ])
    return send(sql, { ...written, bcc: from && selfCopy ? [...written.bcc, from.email] : written.bcc, from })
  })
}

export const paperFile = (paper: string) => new Blob([Buffer.from(paper, 'base64')], { type: 'application/pdf' })

export type PaperMail = {
  workspaceId: string
  to: string[]
  cc?: string[]
  bcc?: string[]
  subject: string
  text: string
  html?: string
  file: { name: string; content: Blob }
  /** Where it can be read online. */
  link?: { label: string; href: string }
  letter: Letter
  /** The company whose paper it is. */
  seller: string
  /** Where the workspace has several. */
  entityId?: string | null
  /** In whose history it stands, where nothing else tells of it there. */
  customer?: { contact_id: string | null; company_id: string | null }
  /** From whose mailbox it leaves. */
  departments: string[]
  /** Who sends it; nobody where that happens by itself. */
  from?: { id: string; email: string }
}

/** The way to the paper as a button, above the signature where the message names no other place for it. */
function withLink(html: string, { link, letter }: Pick<PaperMail, 'link' | 'letter'>, color: string | null): string {
  if (!link) return html
  const button = mailButton({ ...link, color })
  const line = escapeMarkup(paperLinkLine(letter.t))
  if (html.includes(line)) return html.replaceAll(line, () => button)
  if (html.includes(paperLinkMark)) {
    return html.replaceAll(paperLinkMark, () => `<a href="${link.href}">${link.href}</a>`)
  }
  const { body, signature } = splitSignature(html)
  return withSignature(`${body}<p>${button}</p>`, signature)
}

const note = `
  insert into hub_crm_activities (workspace_id, created_by, activity_type, direction, subject, description, activity_date, metadata, contact_id, company_id)
  select $1, $2, 'email', 'outbound', $3, $4, now(), $5, c.id, coalesce(o.id, c.company_id)
  from (select) one left join hub_contacts c on c.id = $6 left join hub_companies o on o.id = $7 where c.id is not null or o.id is not null`

/**
 * Mails a paper as a file, with the way to it. What a person sends leaves from the mailbox of the department, else from their own, and
 * without any in the name of the company.
 */
export async function sendPaper(sql: Sql, backend: Backend, mail: PaperMail): Promise<void> {
  const { workspaceId, to, cc = [], bcc = [], subject, link, from, customer, departments } = mail
  const text = link ? mail.text.replaceAll(paperLinkMark, () => link.href) : mail.text
  const plain = () => mail.text.split('\n\n').map((part) => `<p>${escapeMarkup(part).replaceAll('\n', '<br>')}</p>`)
  const writer = { workspace_id: workspaceId, entity_id: mail.entityId, company: mail.seller }
  const look = await companyLook(sql, writer, backend.address)
  const bodyHtml = withLink(mail.html ?? plain().join(''), mail, look?.color ?? null)
  const kept = await keepMailFile(sql, backend, workspaceId, mail.file)
  const file = { name: kept.name, type: kept.type, size_bytes: mail.file.content.size, storage_path: kept.path }
  const letter = { workspaceId, to, cc, bcc, subject, html: bodyHtml, text, file, departments, link }
  const mailId = from && (await writeAsPerson(sql, backend, { ...letter, userId: from.id }))
  if (!mailId) {
    const sender = { email: from?.email ?? '', name: mail.seller }
    // What the company has below all mails stands below this one, too, whoever or whatever sends it.
    const html = await companyLines(sql, { workspaceId, bodyHtml }, sender, from?.id, backend.address)
    const written = {
      cc,
      bcc,
      subject,
      text,
      html,
      link,
      attachments: [kept],
      writer: from?.id,
      entityId: mail.entityId,
    }
    await sendToCustomer(sql, workspaceId, to, written, departments)
  }
  if (from) await keepLanguage(sql, workspaceId, to, mail.letter)
  if (from && customer) await keepCustomerAddress(sql, customer, to)
  const metadata = { to, cc, ...(mailId && { mail_id: mailId }) }
  await sql.query(note, [
    workspaceId,
    from?.id ?? null,
    subject,
    text,
    metadata,
    customer?.contact_id ?? null,
    customer?.company_id ?? null,
  ])
}
