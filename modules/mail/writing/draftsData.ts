import { queryOptions } from '@tanstack/react-query'
import { store } from '~/packages/core/files/store'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { splitQuote } from '~/packages/core/mail/quoteBlock'
import { splitSignature } from '~/packages/core/mail/signatureBlock'
import { queueUpload } from '~/packages/core/offline/uploadQueue'
import { queueWrite } from '~/packages/core/offline/writeQueue'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { textOf } from '~/packages/core/markup/textOf'
import type { ComposedFile, ComposedMail } from '~/shared/writing/composer/composedMail'

/** With what a mail opens. */
export type MailStart = {
  draftId: string
  to: string
  cc: string
  bcc: string
  subject: string
  body?: string
  quote: string
  isUnsigned: boolean
  mailboxId?: string
  files: ComposedFile[]
  inReplyTo?: string | null
  threadId?: string | null
  contactId?: string
  dealId?: string
  /** The mail whose files have still to be copied. */
  forwards?: string
  /** Somebody has written on it before. */
  isBegun: boolean
  /** What it says is only in this browser so far. */
  isUnsaved: boolean
  /** By this name it was sent once, without an answer. */
  requestId?: string
}

type Sent = Pick<ComposedMail, 'to' | 'cc' | 'bcc' | 'subject' | 'bodyHtml'>

/** What makes a mail another one where it is sent again. */
export const contentOf = ({ to, cc, bcc, subject, bodyHtml }: Sent, files: { id: string }[]): string =>
  JSON.stringify([
    to.join(),
    cc.join(),
    bcc.join(),
    subject,
    splitSignature(bodyHtml).body,
    files.map(({ id }) => id).sort(),
  ])

/** The same of a mail as it opens. */
export const contentAtStart = ({ to, cc, bcc, subject, body = '', files }: MailStart): string =>
  contentOf({ to: [to], cc: [cc], bcc: [bcc], subject, bodyHtml: body }, files)

/** What stays the same while a mail is written. */
export type DraftPlace = {
  id: string
  workspaceId: string
  /** The Message-ID and the conversation of what it answers. */
  inReplyTo?: string | null
  threadId?: string | null
  contactId?: string
  dealId?: string
}

/** What a mail says without its signature and what it quotes. */
export const ownTextOf = (bodyHtml: string): string => textOf(splitSignature(splitQuote(bodyHtml).text).body)

const previewLength = 180

type Mailbox = { id: string; email_address: string }

/** The draft, whole, as it is now. */
function draftRow(place: DraftPlace, mailbox: Mailbox, mail: ComposedMail) {
  const text = ownTextOf(mail.bodyHtml)
  const toObjects = (addresses: string[]) => addresses.map((email) => ({ email }))
  const { contactId = null, dealId = null } = place
  return {
    id: place.id,
    workspace_id: place.workspaceId,
    mailbox_id: mailbox.id,
    from_address: mailbox.email_address,
    folder: 'drafts',
    subject: mail.subject,
    to_addresses: toObjects(mail.to),
    cc_addresses: toObjects(mail.cc),
    bcc_addresses: toObjects(mail.bcc),
    body_text: text || null,
    body_html: mail.bodyHtml || null,
    body_preview: text.replace(/\s+/g, ' ').slice(0, previewLength) || null,
    in_reply_to: place.inReplyTo ?? null,
    thread_id: place.threadId ?? null,
    customers: contactId || dealId ? [{ contact_id: contactId, deal_id: dealId }] : null,
    received_at: new Date().toISOString(),
    is_draft: true,
    is_outbound: true,
    is_read: true,
  }
}

/** Stores the draft, whole, as it is now. */
export async function saveDraft(place: DraftPlace, mailbox: Mailbox, mail: ComposedMail): Promise<void> {
  await backendClient
    .from('mail_messages')
    .upsert(draftRow(place, mailbox, mail))
    .select('id')
    .single()
    .throwOnError()
}

const emailsOf = (value: unknown) =>
  Array.isArray(value) ? value.flatMap((one) => (typeof one?.email === 'string' ? [one.email] : [])) : []

async function readDraft(id: string) {
  const draft = backendClient
    .from('mail_messages')
    .select('*, mail_attachments (id, name, size_bytes, content_id)')
    .eq('id', id)
  const { data } = await draft.eq('is_draft', true).maybeSingle().throwOnError()
  if (!data) return null
  const [record] = Array.isArray(data.customers) ? data.customers : []
  const { contact_id, deal_id } = (record ?? {}) as { contact_id?: string; deal_id?: string }
  return {
    to: emailsOf(data.to_addresses),
    cc: emailsOf(data.cc_addresses),
    bcc: emailsOf(data.bcc_addresses),
    subject: data.subject,
    bodyHtml: data.body_html ?? '',
    mailboxId: data.mailbox_id,
    inReplyTo: data.in_reply_to,
    threadId: data.thread_id,
    contactId: contact_id ?? undefined,
    dealId: deal_id ?? undefined,
    // Pictures of the text go along by their names there.
    files: data.mail_attachments
      .filter(({ content_id }) => !content_id)
      .map(({ id: fileId, name, size_bytes }): ComposedFile => ({ id: fileId, name, size: size_bytes })),
  }
}

export type StoredDraft = NonNullable<Awaited<ReturnType<typeof readDraft>>>

/** The draft as it is stored now: somebody may have gone on with it elsewhere. */
export const draftQuery = (id: string) =>
  queryOptions({ queryKey: ['mail-draft', id], queryFn: () => readDraft(id), gcTime: 0, staleTime: 0, retry: false })

type FilePlace = { draftId: string; workspaceId: string; userId: string }

const fileRow = (file: File, id: string, path: string, { draftId, workspaceId }: FilePlace) => ({
  id,
  workspace_id: workspaceId,
  message_id: draftId,
  name: file.name,
  type: file.type || null,
  size_bytes: file.size,
  storage_path: path,
})

/** Stores a file and lists it with the draft, which has to be stored before. */
export async function attachFile(file: File, id: string, place: FilePlace): Promise<void> {
  const path = userAssetStorageKey(place.userId, file.name)
  await store(path, file, 'mail_assets')
  await backendClient
    .from('mail_attachments')
    .insert(fileRow(file, id, path, place))
    .throwOnError()
}

/** Keeps a file that could not be stored in this browser, with its draft, until there is a connection. */
export async function queueFile(
  place: DraftPlace & { userId: string },
  mailbox: Mailbox,
  mail: ComposedMail,
  { id, file }: { id: string; file: File },
): Promise<void> {
  const { id: draftId, workspaceId, userId } = place
  const path = userAssetStorageKey(userId, file.name)
  const content = { bucket: 'mail_assets', path, blob: file, contentType: file.type, upsert: false, of: draftId }
  await queueUpload({ ...content, tenantId: workspaceId, userId })
  const draft = draftRow(place, mailbox, mail)
  await queueWrite({ kind: 'insert', resource: 'mail_messages', label: mail.subject, row: draft })
  const row = fileRow(file, id, path, { draftId, workspaceId, userId })
  await queueWrite({ kind: 'insert', resource: 'mail_attachments', label: file.name, row })
}

export const detachFile = async (id: string) =>
  backendClient.from('mail_attachments').delete().eq('id', id).throwOnError()

/** Lists the files of a forwarded mail with the draft, too. */
export const attachForwarded = async (messageId: string, draftId: string) =>
  (await callFunction('copy-mail-files', { messageId, draftId })).files
