import { sequenceHtml } from '~/packages/core/marketing/sequenceMail'
import type { Json } from '~/packages/db/database.types'

/** What a mail to many says. */
export type MailBody = {
  body: string
  bodyFormat: 'text' | 'html'
  /** Of a text that was written here. */
  jsonContent: Json
}

/** A page that another program or the designer of mails has made: as text it would lose its form. */
export const isDesigned = ({ body, bodyFormat, jsonContent }: MailBody): boolean =>
  bodyFormat === 'html' && jsonContent === null && body !== ''

export const htmlOf = ({ body, bodyFormat }: Pick<MailBody, 'body' | 'bodyFormat'>): string =>
  sequenceHtml({ body, body_format: bodyFormat })

/** Whether a mail says or shows something. An editor that was left empty writes markup all the same. */
export const hasContent = (body: string): boolean =>
  /<img\s/i.test(body) || body.replace(/<[^>]*>|&nbsp;|\s/g, '') !== ''

/** Takes an HTML file as the text of a mail. A subject that somebody has written stays. */
export function withFile<Mail extends MailBody & { subject: string }>(mail: Mail, html: string): Mail {
  const title = /<title\b[^>]*>([^<]*)/i.exec(html)?.[1] ?? ''
  const decoded = new DOMParser().parseFromString(title, 'text/html').body.textContent?.trim()
  const subject = mail.subject.trim() ? mail.subject : decoded || mail.subject
  return { ...mail, subject, body: html, bodyFormat: 'html', jsonContent: null }
}
