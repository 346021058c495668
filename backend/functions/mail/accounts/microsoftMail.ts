import * as v from 'valibot'
import type { Connection } from '~/backend/server/connections/connectionTo'
import { nameOfFile, type ArrivingMail, type MailAddress } from '~/backend/server/mail/arrivingMail'
import type { MailHeaders } from '~/backend/server/mail/judgeMail'
import type { ArrivedFile } from '~/backend/server/mail/readMail'
import { mostBytes } from '~/backend/server/mail/storeFiles'
import { textOfOthers } from '~/backend/server/textOfOthers'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

const graph = 'https://graph.microsoft.com/v1.0/me'
const fields =
  'subject,from,replyTo,toRecipients,ccRecipients,body,receivedDateTime,sentDateTime,internetMessageId,conversationId,hasAttachments,isRead,isDraft,internetMessageHeaders'

/** The inbox, the newest first. Its last page leads to what changes later. */
export const firstLink = `${graph}/mailFolders/inbox/messages/delta?$select=${fields}&$orderby=receivedDateTime%20desc`

const pageOfMail = v.object({
  value: v.array(v.looseObject({ id: v.string() })),
  '@odata.nextLink': v.optional(v.string()),
  '@odata.deltaLink': v.optional(v.string()),
})

const person = v.object({ emailAddress: v.object({ name: v.optional(v.string()), address: v.string() }) })
const message = v.object({
  id: v.string(),
  subject: v.nullish(v.string(), ''),
  from: v.nullish(person),
  replyTo: v.optional(v.array(person), []),
  toRecipients: v.optional(v.array(person), []),
  ccRecipients: v.optional(v.array(person), []),
  body: v.object({ contentType: v.string(), content: v.string() }),
  receivedDateTime: v.string(),
  sentDateTime: v.nullish(v.string()),
  internetMessageId: v.string(),
  conversationId: v.optional(v.string()),
  hasAttachments: v.optional(v.boolean(), false),
  isRead: v.optional(v.boolean(), false),
  isDraft: v.optional(v.boolean(), false),
  internetMessageHeaders: v.optional(v.array(v.object({ name: v.string(), value: v.string() })), []),
})

const attachments = v.object({
  value: v.array(
    v.looseObject({
      name: v.nullish(v.string()),
      contentType: v.nullish(v.string()),
      contentId: v.nullish(v.string()),
      /** Absent for links to the cloud, and for mails within mails. */
      contentBytes: v.optional(v.string()),
    }),
  ),
})

export type ChangedMail = Record<string, unknown> & { id: string }
export type MailPage = { mails: ChangedMail[]; next?: string; isLast: boolean }

/** The provider has forgotten where we were: everything is read once more, and what is here already stays as it is. */
export class LostPlace extends Error {}

/** One page of what has changed, with few mails, as each brings its whole text. */
export async function readMailPage(connection: Connection, link: string): Promise<MailPage> {
  const answer = await connection.fetch(link, { headers: { prefer: 'odata.maxpagesize=50' } })
  if (answer.status === 410) throw new LostPlace()
  if (!answer.ok) throw new Error(`Microsoft Mail answered with ${answer.status}`)
  const page = v.parse(pageOfMail, await answer.json())
  const next = page['@odata.nextLink'] ?? page['@odata.deltaLink']
  return { mails: page.value, next, isLast: page['@odata.nextLink'] === undefined }
}

/** Of a mail that was only read or marked there, the page tells no more than that: the rest is asked for. */
export async function readWholeMail(connection: Connection, changed: ChangedMail): Promise<ChangedMail> {
  if ('@removed' in changed || 'receivedDateTime' in changed) return changed
  const answer = await connection.fetch(`${graph}/messages/${encodeURIComponent(changed.id)}?$select=${fields}`)
  if (answer.ok) return { ...v.parse(v.looseObject({}), await answer.json()), id: changed.id }
  await answer.body?.cancel()
  if (answer.status === 404) return { id: changed.id, '@removed': { reason: 'deleted' } }
  throw new Error(`Microsoft Mail answered with ${answer.status}`)
}

const addressOf = ({ emailAddress: { name, address } }: v.InferOutput<typeof person>): MailAddress => ({
  email: address,
  ...(name && name !== address && { name }),
})
const withoutZeros = (text: string) => text.replaceAll('\0', '')
const idsIn = (text = '') => text.match(/<[^<>\s]+>/g) ?? []

export type OutsideMail = { id: string; hasFiles: boolean; mail: ArrivingMail }

/** A mail as it arrives here. Undefined for one that cannot be read; null for one that is none, such as a draft. */
export function readOutsideMail(changed: ChangedMail): OutsideMail | null | undefined {
  // What was deleted or moved there has only its id, and stays here.
  if ('@removed' in changed) return null
  const { success, output } = v.safeParse(message, changed)
  if (!success || Number.isNaN(Date.parse(output.receivedDateTime))) return undefined
  if (output.isDraft) return null
  const headers: MailHeaders = {}
  for (const { name, value } of output.internetMessageHeaders) (headers[name.toLowerCase()] ??= []).push(value)
  const { contentType, content } = output.body
  const isHtml = contentType.toLowerCase() === 'html'
  const html = withoutZeros(isHtml ? content : `<div style="white-space: pre-line">${escapeMarkup(content)}</div>`)
  return {
    id: output.id,
    hasFiles: output.hasAttachments || /\bcid:/i.test(html),
    mail: {
      from: output.from ? addressOf(output.from) : { email: '' },
      replyTo: output.replyTo[0]?.emailAddress.address,
      to: output.toRecipients.map(addressOf),
      cc: output.ccRecipients.map(addressOf),
      subject: withoutZeros(output.subject ?? ''),
      text: withoutZeros(isHtml ? textOfOthers(content) : content),
      html,
      sentAt: output.sentDateTime ?? undefined,
      messageId: output.internetMessageId,
      inReplyTo: idsIn(headers['in-reply-to']?.[0])[0],
      references: idsIn(headers.references?.join(' ')),
      headers,
      files: [],
      earlier: { receivedAt: output.receivedDateTime, isRead: output.isRead, thread: output.conversationId },
    },
  }
}

/** The files of a mail, but for those behind a link, and those that are too large to be kept here. */
export async function readOutsideFiles(connection: Connection, { id, mail }: OutsideMail): Promise<ArrivedFile[]> {
  const answer = await connection.fetch(`${graph}/messages/${encodeURIComponent(id)}/attachments`)
  if (!answer.ok) throw new Error(`Microsoft Mail answered with ${answer.status}`)
  const { value } = v.parse(attachments, await answer.json())
  return value.flatMap(({ name, contentType, contentId, contentBytes }, index) => {
    if (contentBytes === undefined || Buffer.byteLength(contentBytes, 'base64') > mostBytes) return []
    const named = contentId?.replace(/[<>]/g, '')
    return {
      name: nameOfFile(name, contentType ?? '', index),
      type: contentType || 'application/octet-stream',
      content: new Uint8Array(Buffer.from(contentBytes, 'base64')),
      contentId: named && mail.html?.includes(`cid:${named}`) ? named : null,
    }
  })
}
