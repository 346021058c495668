import type { Backend } from '~/backend/server/backend'
import { logoInMail, lookColumns } from '~/backend/server/mail/companyLook'
import { greeting } from '~/packages/core/documents/buildInvoiceEmailMessage'
import type { Letter } from '~/packages/core/languages/letterIn'
import { signingMailMarkup, signingMailWords } from '~/packages/core/signing/signingMail'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'

/** What a mail to somebody who signs is about, and in whose name it is written. */
export type AskedByMail = {
  name: string
  document: string
  last_day: string | null
  workspace: string
  sender: string | null
  logo: string | null
  color: string | null
  settings: Json
}

/** Of the workspace `w` and the profile `p` of the sender. */
export const mailColumns = `
  coalesce(nullif(w.settings ->> 'branding_company_name', ''), w.name) as workspace,
  coalesce(p.display_name, split_part(p.email, '@', 1)) as sender,
  ${lookColumns}, w.settings`

type Options = {
  /** In the language of whoever signs. */
  letter: Letter
  backend: Pick<Backend, 'address'>
  href: string
  isReminder: boolean
  /** In place of the words that the workspace has chosen. */
  own?: { subject?: string | null; body?: string | null }
  /** What the sender has to say besides. */
  more: string | null
}

/** The mail that asks somebody to sign, in the words and colours of the workspace. */
export function signingLetter(asked: AskedByMail, { letter, backend, href, isReminder, own = {}, more }: Options) {
  const { t, day } = letter
  const settings = jsonObject(asked.settings)
  const variables = {
    signer_name: asked.name,
    sender_name: asked.sender,
    company: asked.workspace,
    document_title: asked.document,
  }
  const { subject, body, ...words } = signingMailWords(
    settings,
    isReminder ? 'reminder' : 'envelope',
    variables,
    own,
    t,
  )
  const until =
    asked.last_day && t('letters:signing.until', 'You can sign until {{day}}.', { day: day(asked.last_day) })
  const paragraphs = [greeting(t, asked.name), body, more, until].filter((text) => text !== null)
  const note = t('letters:linkIsYours', 'This link is yours alone. Please do not pass it on.')
  const { envelope_email_reply_to: replyTo } = settings
  const logo = logoInMail(asked.logo, backend.address)
  const html = signingMailMarkup({
    ...words,
    paragraphs,
    href,
    note,
    company: asked.workspace,
    logo,
    color: asked.color,
  })
  const text = [...paragraphs, href, note, words.footer || asked.workspace].filter(Boolean).join('\n\n')
  return {
    letter: { subject, text, html },
    replyTo: typeof replyTo === 'string' ? replyTo : undefined,
    link: { label: words.button_text, href },
    until,
    note,
    logo,
  }
}
