/*
 * Takes a message out of the application, as a printed page or as a text file. Both ways build
 * head lines from the message and take the body from a separate argument, with the plain text as
 * fallback for the HTML. Printing resolves the addresses of the pictures first, since cleanMail
 * puts them into the markup, and then writes a document of its own. Saving reduces the markup to
 * text instead.
 */
import { fileNameOf } from '~/shared/files/fileNameOf'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { appPages } from '~/packages/core/hosts/appPages'
import { translations } from '~/packages/core/translations'
import { printDocument } from '~/shared/documents/printDocument'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { textOf } from '~/packages/core/markup/textOf'
import type { Message } from '~/modules/mail/services/conversation'
import { addressesOf, senderOf } from './answers'
import { cleanMail, plainMailHtml, type ShownFrom } from './mailBody'

export type Said = { body_html: string | null; body_text: string | null }

const wholeSender = (message: Message) => `${senderOf(message)} <${message.from_address ?? ''}>`
/**
 * The time of sending wins; received_at stands in where sent_at is null.
 */
const dateOf = ({ sent_at, received_at }: Message, language: string) =>
  new Date(sent_at ?? received_at).toLocaleString(language, { dateStyle: 'medium', timeStyle: 'medium' })

/** The markup of others in our own signs: they write letters by their names, as in "&uuml;". */
const bodyOf = (html: string) => new DOMParser().parseFromString(html, 'text/html').body.innerHTML

/** The message as a page of its own, for the printer, with the pictures that the screen shows. */
export async function printMail(message: Message, said: Said, language: string, areShown: ShownFrom): Promise<void> {
  // Opened before anything is awaited, because browsers tend to block a window that doesn't follow
  // directly from a click. Null means that it was refused, and nothing is printed; undefined means
  // that printDocument takes over below.
  const page = appPages.print ? undefined : window.open('', '_blank', 'width=900,height=700')
  if (page === null) return
  const pictures = message.mail_attachments.filter(({ content_id }) => content_id !== null)
  const addresses = await resolveStorageKeys(
    pictures.map(({ storage_path }) => storage_path),
    'mail_assets',
  )
  // Keyed by content id, because cleanMail looks a picture up by what follows "cid:" in its
  // address.
  const own = Object.fromEntries(
    pictures.map(({ content_id, storage_path }) => [content_id, addresses[storage_path] ?? '']),
  )
  // cleanMail answers with a whole document, which cannot stand inside another one's main element.
  // Only the inside of its body is taken, so styles in the mail's head stay behind.
  const inner = bodyOf(cleanMail(said.body_html ?? plainMailHtml(said.body_text ?? ''), { areShown, own }).html)
  const { t } = translations
  const sender = `${t('comms:quote.from', 'From:')} ${wholeSender(message)}`
  const date = `${t('comms:quote.date', 'Date:')} ${dateOf(message, language)}`
  // Subject, sender and date are plain text and need escaping: the address stands in angle
  // brackets and would otherwise be read as a tag. The body is markup already and goes in as it
  // is.
  const written = `<!doctype html><html lang="${language}"><head><meta charset="utf-8"><title>${escapeMarkup(message.subject)}</title>
<style>body{margin:0}main{max-width:800px;margin:24px auto;padding:0 16px;font:14px/1.5 Arial,sans-serif}h1{font-size:20px}img{max-width:100%;height:auto}
blockquote{margin:12px 0;padding-inline-start:12px;border-inline-start:3px solid #ccc}</style></head><body><main>
<h1>${escapeMarkup(message.subject)}</h1><p>${escapeMarkup(sender)}<br>${escapeMarkup(date)}</p><hr>${inner}</main></body></html>`
  if (!page) {
    await printDocument(() => written)
    return
  }
  page.document.write(written)
  page.document.close()
  // Printing waits until the pictures are decoded, or they could be absent on paper. One that
  // fails is passed over and doesn't stop the rest.
  await Promise.all(Array.from(page.document.images, (picture) => picture.decode().catch(() => undefined)))
  page.focus()
  page.print()
}

/** The message as plain text, in a file named after its subject. */
export async function saveMailAsText(message: Message, said: Said, language: string): Promise<void> {
  const text = [
    `From: ${wholeSender(message)}`,
    `To: ${addressesOf(message.to_addresses)
      .map(({ email }) => email)
      .join(', ')}`,
    `Date: ${dateOf(message, language)}`,
    `Subject: ${message.subject}`,
    '',
    said.body_html ? textOf(bodyOf(said.body_html)) : (said.body_text ?? ''),
  ].join('\n')
  const name = `${fileNameOf(message.subject, 'message')}.txt`
  await saveBlobToDevice(new Blob([text], { type: 'text/plain' }), name)
}
