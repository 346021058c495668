import { useState } from 'react'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { fillKnownFields, openFields } from '~/packages/core/marketing/personalizeText'
import { cleanHtml } from '~/shared/markup/cleanMarkup'
import type { ComposedMail, MailContact, MailTemplateChoice } from './composedMail'

type Words = { subject: string; body: string }

/** Begins a mail with a template, whose fields are filled as soon as it is known for whom. */
export function useTemplate(contacts: MailContact[]) {
  const [isUsed, setUsed] = useState(false)
  const readerOf = (to: string[]) => {
    const [email = null] = to
    const found = contacts.find((contact) => contact.email.toLowerCase() === email?.toLowerCase())
    // Who has no name is offered by their address.
    return { email, name: found && found.name !== found.email ? found.name : null }
  }
  return {
    /** What was written already stays below it. */
    begin: ({ subject, body }: MailTemplateChoice, before: Words, to: string[]): Words => {
      setUsed(true)
      const reader = readerOf(to)
      return {
        subject: fillKnownFields(subject, reader) || before.subject,
        body: cleanHtml(fillKnownFields(body, reader, escapeMarkup)) + before.body,
      }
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
