import { isUtf8 } from 'node:buffer'
import PostalMime, { type Address, type Email } from 'postal-mime'
import { textOfOthers } from '~/backend/server/textOfOthers'
import { westernLetters } from '~/packages/core/files/westernLetters'
import { nameOfFile, type ArrivingMail, type MailAddress } from './arrivingMail'
import { findingsIn, type MailHeaders } from './judgeMail'
import { signedContent } from './signedContent'

/** A file that came along, before it is stored. */
export type ArrivedFile = { name: string; type: string; content: Uint8Array<ArrayBuffer>; contentId: string | null }

export type ReadMail = Omit<ArrivingMail, 'files'> & {
  /** What the server in front of this one found out about the sender, check by check. */
  findings: string[]
  attachments: ArrivedFile[]
}

const addressesOf = (addresses: Address[] = []): MailAddress[] =>
  addresses.flatMap((one) =>
    (one.group ?? [one]).map(({ name, address }) => ({
      email: address ?? '',
      ...(name && { name: westernLetters(name) }),
    })),
  )

const idsIn = (text = '') => text.match(/<[^<>\s]+>/g) ?? []

/** The database takes no zeros, and no reader sees what older programs write for "€" and quotation marks. */
const readable = (text: string) => westernLetters(text).replaceAll('\0', '')

/** At the start, and behind each line that parts a mail. */
const headOfPart = /(?:^|\n--[^\n]*\n)(?:[!-9;-~]+:[^\n]*\n(?:[ \t][^\n]*\n)*)+/g

/** Some say of a text that it is base64, though anybody can read it, or put the signs of markup around its type. */
function withTrueHead(head: string, body: string): string {
  const start = body.split('\n--', 1)[0]?.trim() ?? ''
  // Lists and filters put their own words behind a text that is encoded.
  const isEncoded = /^[a-z\d+/]{40}/i.test(start)
  const isReadable = !isEncoded && /[^\w+/=\s]|\S[ \t]+\S/.test(start)
  return head
    .replace(/^(content-type:[ \t]*)<html>/im, '$1text/html')
    .replace(/^(content-transfer-encoding:[ \t]*)base64/im, (line, name: string) => (isReadable ? `${name}8bit` : line))
}

/** Some programs call a text only "text", and more say "us-ascii" of what has other letters, too. */
function withTrueTypes(raw: Uint8Array): Uint8Array {
  const mail = Buffer.from(raw.buffer, raw.byteOffset, raw.byteLength).toString('latin1')
  const end = /\r?\n\r?\n/.exec(mail)?.index ?? mail.length
  let mended =
    mail.slice(0, end).replace(/^content-type:[ \t]*text(?=[ \t]*(?:;|\r?$))/im, '$&/plain') + mail.slice(end)
  mended = mended.replaceAll(headOfPart, (head, offset: number) =>
    withTrueHead(head, mended.slice(offset + head.length, offset + head.length + 2000)),
  )
  if (/us-ascii/i.test(mail) && isUtf8(raw))
    mended = mended.replaceAll(/^(?:content-type:|[ \t]).*$/gim, (line) =>
      line.replace(/charset="?us-ascii"?/i, 'charset=utf-8'),
    )
  return mended === mail ? raw : Buffer.from(mended, 'latin1')
}

const parse = (raw: Uint8Array) => PostalMime.parse(withTrueTypes(raw), { attachmentEncoding: 'arraybuffer' })

/** Some programs put all that they sign into one file, the text as well. */
async function opened(raw: Uint8Array): Promise<Email> {
  const mail = await parse(raw)
  const [file] = mail.attachments
  if (mail.text?.trim() || mail.html || !/^application\/(?:x-)?pkcs7-mime$/i.test(file?.mimeType ?? '')) return mail
  const content = signedContent(new Uint8Array(file!.content as ArrayBuffer))
  if (!content) return mail
  const { text, html, attachments } = await parse(content)
  return { ...mail, text, html, attachments }
}

/** Takes a mail apart, as it came over the wire. */
export async function readMail(raw: Uint8Array): Promise<ReadMail> {
  const mail = await opened(raw)
  const headers: MailHeaders = {}
  for (const { key, value } of mail.headers) (headers[key.toLowerCase()] ??= []).push(value)
  const [from = { email: '' }] = addressesOf(mail.from && [mail.from])
  const sentAt = Date.parse(mail.date ?? '')
  /** Pictures that the text shows have a name there; all else stands in the list of files. */
  const nameInText = (contentId = '') => {
    const name = contentId.replace(/[<>]/g, '')
    return name && mail.html?.includes(`cid:${name}`) ? name : null
  }
  return {
    from,
    replyTo: addressesOf(mail.replyTo)[0]?.email,
    to: addressesOf(mail.to),
    cc: addressesOf(mail.cc),
    subject: readable(mail.subject ?? ''),
    text: readable(mail.text?.trim() || textOfOthers(mail.html ?? '')),
    html: mail.html === undefined ? null : readable(mail.html),
    sentAt: Number.isNaN(sentAt) ? undefined : new Date(Math.min(sentAt, Date.now())).toISOString(),
    messageId: idsIn(mail.messageId)[0] ?? `<${crypto.randomUUID()}@received>`,
    inReplyTo: idsIn(mail.inReplyTo)[0],
    references: idsIn(mail.references),
    headers,
    findings: findingsIn(mail.headers, process.env.MAIL_CHECKED_BY),
    attachments: mail.attachments.map(({ filename, mimeType, content, contentId }, index) => ({
      name: westernLetters(nameOfFile(filename, mimeType, index)),
      type: mimeType,
      content: typeof content === 'string' ? new TextEncoder().encode(content) : new Uint8Array(content as ArrayBuffer),
      contentId: nameInText(contentId),
    })),
  }
}
