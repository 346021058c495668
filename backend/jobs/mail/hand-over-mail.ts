import { createTransport, type SendMailOptions, type Transporter } from 'nodemailer'
import * as v from 'valibot'
import { unseal } from '~/backend/server/connections/seal'
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { runLater } from '~/backend/server/jobs/runLater'
import { malformed } from '~/backend/server/platformKeys/malformed'
import { payMail } from '~/backend/server/outbox/payMail'
import { promptJob } from '~/backend/server/jobs/job'
import { wholeLink } from '~/backend/server/notices/addressIn'
import type { Message } from '~/backend/server/outbox/sendMessage'
import { companyLook } from '~/backend/server/mail/companyLook'
import { addressIn, senderOf } from '~/backend/server/mail/senderOf'
import { unreached } from '~/backend/server/mail/unreached'
import { tellMail } from '~/backend/server/mail/tellMail'
import { plainWords, leavingForm, writtenForm } from '~/backend/server/mail/writtenForm'
import { findObject } from '~/backend/server/storage/storedObject'

type Waiting = {
  recipient: string
  message: Message
  mail_id: string | null
  recipient_id: string | null
  is_old: boolean
}

let transport: { address: string; server: Transporter } | undefined

function serverAt(address: string): Transporter {
  if (transport?.address !== address) {
    const problem = malformed('SMTP_URL', address)
    if (problem) throw new Error(problem)
    transport = { address, server: createTransport(address, { disableFileAccess: true, disableUrlAccess: true }) }
  }
  return transport.server
}

const signedHeaders =
  'from:sender:reply-to:subject:date:message-id:to:cc:mime-version:content-type:content-transfer-encoding:in-reply-to:references:list-unsubscribe:list-unsubscribe-post'

/** The key that signs the mail of a domain, whose other half stands in the DNS. */
async function signatureOf(sql: Sql, sender: string, { secrets }: Backend): Promise<SendMailOptions['dkim']> {
  const domainName = addressIn(sender).split('@')[1]?.toLowerCase() ?? ''
  const [key] = await sql.query<{ id: string; sealed: string }>(
    `select d.id, k.sealed from email_domains d join email_domain_keys k on k.domain_id = d.id
     where d.domain = $1 and d.status = 'verified' limit 1`,
    [domainName],
  )
  if (!key) return undefined
  const { selector, privateKey } = unseal<{ selector: string; privateKey: string }>(secrets, key.id, key.sealed)
  // Mail programs offer to unsubscribe by one click only where both headers are signed.
  return { domainName, keySelector: selector, privateKey, headerFieldNames: signedHeaders }
}

const day = 24 * 3_600_000

/** When a mail may leave that was too much for today. They don't all come at once, but the rest of a campaign waits for its last ones. */
const nextDay = (isToMany: boolean) =>
  new Date((Math.floor(Date.now() / day) + 1) * day + Math.random() * (day / (isToMany ? 96 : 4)))

/** What comes from a domain of the company itself does so in its own name, and what is about accounts is counted where it is asked for. */
async function isLeftToday(sql: Sql, { message, recipient_id }: Waiting, backend: Backend): Promise<boolean> {
  const { workspace_id: workspaceId, isOfPlatform } = message
  if (!workspaceId || isOfPlatform || (await signatureOf(sql, senderOf(message, backend.address), backend))) return true
  return payMail(sql, workspaceId, recipient_id !== null)
}

/** The mail as it travels. What people write keeps the form that they gave it, or none. */
async function letterOf(sql: Sql, waiting: Waiting, backend: Backend): Promise<SendMailOptions> {
  const { recipient, message, mail_id, recipient_id } = waiting
  const { headers, subject, text, html, code, attachments = [] } = message
  const from = senderOf(message, backend.address)
  const whole = (link: Message['link']) =>
    link && { ...link, href: wholeLink(link.href, backend.address, message.workspace_id) }
  const said = [message.link, message.otherLink].reduce(
    (all, link) => (link?.href.startsWith('http') ? all?.replaceAll(link.href, () => whole(link)!.href) : all),
    text,
  )
  const words = { subject, text: said, code, link: whole(message.link), otherLink: whole(message.otherLink) }
  // What a group hands on may be the mail of somebody elsewhere.
  const isForeign = headers?.['x-loop'] !== undefined && mail_id === null
  const isByPerson = isForeign || mail_id !== null || recipient_id !== null
  const form = html || isByPerson ? undefined : writtenForm(words, await companyLook(sql, message, backend.address))
  const files = await Promise.all(
    attachments.map(async ({ name, type, path, cid }) => {
      const { version, metadata } = await findObject(sql, { bucket: 'mail_assets', name: path })
      const bytes = await new Response(backend.files.read(version, 0, metadata.size - 1)).arrayBuffer()
      return { filename: name, cid, contentType: type ?? undefined, content: Buffer.from(bytes) }
    }),
  )
  return {
    from,
    to: headers?.to ?? recipient,
    cc: headers?.cc,
    replyTo: headers?.['reply-to'],
    envelope: { from: addressIn(from), to: recipient },
    messageId: headers?.['message-id'],
    inReplyTo: headers?.['in-reply-to'],
    references: headers?.references,
    headers: {
      ...(headers?.['auto-submitted'] && { 'Auto-Submitted': headers['auto-submitted'] }),
      ...(headers?.['x-loop'] && { 'X-Loop': headers['x-loop'] }),
      ...(headers?.['list-unsubscribe'] && {
        'List-Unsubscribe': headers['list-unsubscribe'],
        'List-Unsubscribe-Post': 'List-Unsubscribe=One-Click',
      }),
    },
    subject,
    text: plainWords(words),
    html: html && !isForeign ? leavingForm(html, backend.address) : (html ?? form),
    attachments: files,
    icalEvent: message.calendar && { method: message.calendar.method, content: message.calendar.file },
    dkim: await signatureOf(sql, from, backend),
  }
}

/**
 * Marks a mail of a campaign before it is handed over: after a crash rather one too few leaves than one twice. False where the
 * campaign was paused meanwhile, or the recipient has left.
 */
async function mayLeave(sql: Sql, id: string, recipientId: string): Promise<boolean> {
  const [answer] = await sql.query<{ may: boolean }>('select internal.may_leave($1) as may', [recipientId])
  if (!answer?.may) {
    await sql.query('delete from outbox.messages where id = $1', [id])
    return false
  }
  const marked = 'update outbox.messages set handed_at = now() where id = $1 and handed_at is null returning id'
  return (await sql.query(marked, [id])).length === 1
}

const codeOf = (error: unknown) =>
  error instanceof Error && 'responseCode' in error ? Number(error.responseCode) : undefined

/** Whether the address itself was refused for good, and not the sender or what the mail says. */
const isBounce = (error: unknown) =>
  (codeOf(error) ?? 0) >= 500 && error instanceof Error && 'command' in error && error.command === 'RCPT TO'

/**
 * Whether the server may have taken the mail all the same: the connection broke before it answered. A campaign does not try again
 * then.
 */
function mayHaveArrived(error: unknown): boolean {
  if (!(error instanceof Error) || codeOf(error) || !('command' in error) || error.command !== 'CONN') return false
  const { code, syscall, timeoutType } = error as { code?: string; syscall?: string; timeoutType?: string }
  return code !== 'EDNS' && syscall !== 'connect' && (timeoutType ?? 'SOCKET_TIMEOUT') === 'SOCKET_TIMEOUT'
}

/** What the mail server said, without what our side puts before it. */
function reasonOf(error: unknown): string {
  if (!(error instanceof Error)) return String(error)
  const missing = unreached(error)
  if (missing) return missing
  return 'response' in error && typeof error.response === 'string' && error.response ? error.response : error.message
}

/** Gives a mail of the outbox to the mail server. What fails for a passing reason is tried again for eight hours. */
export default promptJob(v.object({ id: v.string() }), async ({ id }, { asService, finish, backend }) => {
  const address = process.env.SMTP_URL
  const [waiting] = await asService((sql) =>
    sql.query<Waiting>(
      `select recipient, message, mail_id, recipient_id, sent_at < now() - interval '8 hours' as is_old from outbox.messages
       where id = $1 and handed_at is null and failure is null`,
      [id],
    ),
  )
  if (!address || !waiting) return
  const { recipient_id } = waiting
  if (!(await asService((sql) => isLeftToday(sql, waiting, backend)))) {
    const { workspace_id } = waiting.message
    const name = recipient_id ? 'hand-over-campaign-mail' : 'hand-over-mail'
    return finish((sql) => runLater(sql, name, { id, workspace_id }, { at: nextDay(recipient_id !== null) }))
  }
  if (recipient_id && !(await asService((sql) => mayLeave(sql, id, recipient_id)))) return
  let failure: string | undefined
  let hasBounced = false
  try {
    const letter = await asService((sql) => letterOf(sql, waiting, backend))
    await serverAt(address).sendMail(letter)
  } catch (error) {
    const code = codeOf(error) ?? 0
    if (code < 500 && !waiting.is_old && !(recipient_id && mayHaveArrived(error))) {
      // The server has not taken it: the next try may.
      if (recipient_id)
        await asService((sql) => sql.query('update outbox.messages set handed_at = null where id = $1', [id]))
      const reason = unreached(error)
      throw reason ? new Error(reason, { cause: error }) : error
    }
    hasBounced = isBounce(error)
    failure = `${waiting.recipient}: ${reasonOf(error)}`
  }
  await finish(async (sql) => {
    await sql.query(
      'update outbox.messages set handed_at = case when $2::text is null then now() end, failure = $2 where id = $1',
      [id, failure ?? null],
    )
    if (waiting.mail_id) await tellMail(sql, waiting.mail_id, failure)
    if (recipient_id && failure) {
      await sql.query('select internal.note_undelivered($1, $2, $3)', [recipient_id, failure, hasBounced])
    }
  })
})
