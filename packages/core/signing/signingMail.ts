import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { mailButton } from '~/packages/core/mail/mailButton'
import { text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

/** The first mail to a signer, and those that remind them. */
export type SigningMailKind = 'envelope' | 'reminder'

const parts = ['subject', 'heading', 'body', 'button_text', 'footer'] as const
type Part = (typeof parts)[number]
export type SigningMailKey = `${SigningMailKind}_email_${Part}`

/** In braces stands what differs from mail to mail. */
const usual = {
  envelope_email_subject: text('letters:signing.subject', 'Please sign “{{document_title}}”'),
  envelope_email_heading: text('letters:signing.heading', 'Please sign “{{document_title}}”'),
  envelope_email_body: text(
    'letters:signing.body',
    '{{sender_name}} at {{company}} asks you to read and sign this document.',
  ),
  envelope_email_button_text: text('letters:signing.button', 'Read and sign'),
  reminder_email_subject: text('letters:signing.reminderSubject', 'Reminder: please sign “{{document_title}}”'),
  reminder_email_heading: text('letters:signing.reminderHeading', 'Reminder: please sign “{{document_title}}”'),
  reminder_email_body: text(
    'letters:signing.reminderBody',
    '{{sender_name}} at {{company}} still waits for your signature.',
  ),
  reminder_email_button_text: text('letters:signing.reminderButton', 'Read and sign'),
}
const usualWords = new Map(Object.entries(usual))
const englishOf = (key: keyof typeof usual) => usual[key].english

/** What workspaces start with. */
export const usualSigningMail: Record<SigningMailKey, string> = {
  envelope_email_subject: englishOf('envelope_email_subject'),
  envelope_email_heading: englishOf('envelope_email_heading'),
  envelope_email_body: englishOf('envelope_email_body'),
  envelope_email_button_text: englishOf('envelope_email_button_text'),
  envelope_email_footer: '',
  reminder_email_subject: englishOf('reminder_email_subject'),
  reminder_email_heading: englishOf('reminder_email_heading'),
  reminder_email_body: englishOf('reminder_email_body'),
  reminder_email_button_text: englishOf('reminder_email_button_text'),
  reminder_email_footer: '',
}

/** What a workspace says in its mails, or what is usual, in the language of the reader. */
export function chosenSigningWords(settings: Record<string, unknown>, key: SigningMailKey, t?: Translate): string {
  const chosen = settings[key]
  if (typeof chosen === 'string' && chosen.trim() && chosen !== usualSigningMail[key]) return chosen
  const words = usualWords.get(key)
  return words && t ? t(words.key, words.english) : usualSigningMail[key]
}

export type SigningMailVariables = {
  signer_name: string
  /** Null where the sender is gone: then the company writes. */
  sender_name: string | null
  company: string
  document_title: string
}

/** Puts in what a mail is about. Braces with other words stay, so that their writer sees them. */
export function fillSigningWords(words: string, { sender_name, ...variables }: SigningMailVariables): string {
  const known: Partial<Record<string, string>> = { ...variables, sender_name: sender_name ?? variables.company }
  return words
    .replaceAll(/\{\{sender_name\}\} \S{1,10} \{\{company\}\}/g, (both) => (sender_name ? both : '{{company}}'))
    .replaceAll(/\{\{\s*(\w+)\s*\}\}/g, (braces, name: string) => known[name] ?? braces)
}

/** The words of a mail: those of this one, else of the workspace, else the usual ones. */
export function signingMailWords(
  settings: Record<string, unknown>,
  kind: SigningMailKind,
  variables: SigningMailVariables,
  own: Partial<Record<Part, string | null>> = {},
  t?: Translate,
): Record<Part, string> {
  const wordsOf = (part: Part) => {
    const key = `${kind}_email_${part}` as const
    return fillSigningWords(own[part]?.trim() || chosenSigningWords(settings, key, t), variables)
  }
  return {
    subject: wordsOf('subject'),
    heading: wordsOf('heading'),
    body: wordsOf('body'),
    button_text: wordsOf('button_text'),
    footer: wordsOf('footer'),
  }
}

type Letter = Record<'heading' | 'button_text' | 'footer', string> & {
  paragraphs: string[]
  href: string
  /** That the link is for the reader alone. */
  note: string
  company: string
  /** A whole address: mail programs know no other. */
  logo?: string
  /** As "#33483f". */
  color?: string | null
}

/** The designed form of a mail to a signer, for the mail itself and for the sample of it. */
export function signingMailMarkup(letter: Letter): string {
  const { heading, paragraphs, href, button_text, note, footer, company, logo, color } = letter
  const text = escapeMarkup
  return [
    '<div style="font:16px/1.5 sans-serif;max-width:560px">',
    logo && `<img src="${text(logo)}" alt="${text(company)}" style="max-height:40px" />`,
    `<h1 style="font:600 22px/1.3 sans-serif">${text(heading)}</h1>`,
    ...paragraphs.map((words) => `<p style="white-space:pre-line">${text(words)}</p>`),
    `<p style="margin:24px 0">${mailButton({ label: button_text, href, color })}</p>`,
    `<p style="color:#666">${text(note)}</p>`,
    footer && `<p style="color:#666;white-space:pre-line">${text(footer)}</p>`,
    '</div>',
  ]
    .filter(Boolean)
    .join('')
}
