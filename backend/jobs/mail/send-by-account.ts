import { createTransport } from 'nodemailer'
import * as v from 'valibot'
import { sendByProvider } from '~/backend/functions/mail/accounts/sendByProvider'
import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import type { Sql } from '~/backend/server/database/database'
import { job } from '~/backend/server/jobs/job'
import type { MailAddress } from '~/backend/server/mail/arrivingMail'
import { fullAddress, listOf } from '~/backend/server/mail/fullAddress'
import { plainPartOf } from '~/backend/server/mail/plainPart'
import { tellMail } from '~/backend/server/mail/tellMail'
import { leavingForm } from '~/backend/server/mail/writtenForm'
import { inDirection } from '~/backend/server/outbox/sendMessage'
import { findObject } from '~/backend/server/storage/storedObject'

type Waiting = {
  workspace_id: string
  user_id: string | null
  provider: 'microsoft' | 'gmail' | null
  subject: string
  from_name: string | null
  from_address: string
  reply_to: string | null
  to_addresses: MailAddress[]
  cc_addresses: MailAddress[]
  bcc_addresses: MailAddress[]
  body_html: string
  message_id_header: string
  in_reply_to: string | null
  references_header: string[] | null
  is_old: boolean
  is_allowed: boolean
}

const find = `
  select m.*, a.user_id, a.provider, m.sent_at < now() - interval '8 hours' as is_old,
    internal.allows_mail_accounts(m.workspace_id) as is_allowed
  from mail_messages m left join mail_email_accounts a on a.mailbox_id = m.mailbox_id
  where m.id = $1 and m.delivery_status = 'sending'`

async function filesOf(sql: Sql, id: string, backend: Backend) {
  const files = await sql.query<{ name: string; type: string | null; storage_path: string; content_id: string | null }>(
    'select name, type, storage_path, content_id from mail_attachments where message_id = $1',
    [id],
  )
  return Promise.all(
    files.map(async ({ name, type, storage_path, content_id }) => {
      const { version, metadata } = await findObject(sql, { bucket: 'mail_assets', name: storage_path })
      const bytes = await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer()
      return {
        filename: name,
        cid: content_id ?? undefined,
        contentType: type ?? undefined,
        content: Buffer.from(bytes),
      }
    }),
  )
}

/** The whole mail as it travels, with those who get it unseen: the provider takes them out. */
async function writeMail(
  mail: Waiting,
  attachments: Awaited<ReturnType<typeof filesOf>>,
  address: string,
): Promise<Buffer> {
  const html = leavingForm(inDirection(mail.body_html), address)
  const writer = createTransport({ streamTransport: true, buffer: true, newline: 'windows' })
  const { message } = await writer.sendMail({
    from: fullAddress(mail.from_name, mail.from_address),
    replyTo: mail.reply_to ?? undefined,
    to: listOf(mail.to_addresses),
    cc: listOf(mail.cc_addresses),
    bcc: listOf(mail.bcc_addresses),
    messageId: mail.message_id_header,
    inReplyTo: mail.in_reply_to ?? undefined,
    references: mail.references_header ?? [],
    subject: mail.subject,
    text: plainPartOf(html),
    html,
    attachments,
  })
  return message as Buffer
}

/** Sends a mail that was written from an outside account, by its provider. What fails for a passing reason is tried again. */
export default job(v.object({ message_id: v.string() }), async ({ message_id: id }, { asService, finish, backend }) => {
  const [mail] = await asService((sql) => sql.query<Waiting>(find, [id]))
  if (!mail) return
  let failure: string | undefined
  try {
    if (!mail.is_allowed) throw new ConnectionProblem('missing', mail.from_address)
    const { provider, user_id: userId, workspace_id: workspaceId } = mail
    if (!provider || !userId) throw new ConnectionProblem('missing', mail.from_address)
    const raw = await writeMail(mail, await asService((sql) => filesOf(sql, id, backend)), backend.address)
    failure = await sendByProvider(backend, provider, { workspaceId, userId }, raw)
  } catch (error) {
    const isPassing = !(error instanceof ConnectionProblem) || ['busy', 'unreachable'].includes(error.trouble)
    if (isPassing && !mail.is_old) throw error
    failure = error instanceof Error ? error.message : String(error)
  }
  await finish((sql) => tellMail(sql, id, failure))
})
