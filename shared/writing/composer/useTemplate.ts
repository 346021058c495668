import { useState, type Dispatch, type SetStateAction } from 'react'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fillKnownFields, openFields } from '~/packages/core/marketing/personalizeText'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { ComposedMail, MailContact, TemplateWords } from './composedMail'

type Options = {
  contacts: MailContact[]
  to: string[]
  subject: string
  body: string
  setSubject: Dispatch<SetStateAction<string>>
  setBody: Dispatch<SetStateAction<string>>
}

/** Begins a mail with a template, whose fields are filled as soon as it is known for whom. */
export function useTemplate({ contacts, to: chosen, subject, body, setSubject, setBody }: Options) {
  // A draft may have begun with one, too.
  const [isUsed, setUsed] = useState(() => /\{\{\s*contact\./.test(subject + body))
  const readerOf = ([email = null]: (string | null)[]) => {
    const found = contacts.find((contact) => contact.email.toLowerCase() === email?.toLowerCase())
    // Who has no name is offered by their address.
    return { email, name: found && found.name !== found.email ? found.name : null }
  }
  return {
    /** What was written already stays: the subject, and the text below that of the template. */
    begin: (template: TemplateWords) => {
      setUsed(true)
      const reader = readerOf(chosen)
      const text = cleanHtml(fillKnownFields(template.body ?? '', reader, escapeMarkup))
      setSubject((now) => (now.trim() ? now : fillKnownFields(template.subject ?? '', reader)))
      setBody((now) => text + now)
    },
    fill: (mail: ComposedMail): ComposedMail => {
      if (!isUsed) return mail
      const reader = readerOf(mail.to)
      return {
        ...mail,
        subject: fillKnownFields(mail.subject, reader),
        bodyHtml: fillKnownFields(mail.bodyHtml, reader, escapeMarkup),
      }
    },
    /** What nobody has filled, and readers would see as it stands. */
    openFields: (mail: ComposedMail): string[] => (isUsed ? openFields(`${mail.subject} ${mail.bodyHtml}`) : []),
  }
}
