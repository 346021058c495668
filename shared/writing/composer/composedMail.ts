import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { isEmail } from '~/packages/core/people/isEmail'
import { cleanHtml } from '~/shared/markup/cleanMarkup'

/** A mail as it is written. The text ends with the signature, in a block of its own. */
export type ComposedMail = { to: string[]; cc: string[]; bcc: string[]; subject: string; bodyHtml: string }

/** Somebody who is offered while an address is typed. */
export type MailContact = { email: string; name: string; url?: string | null; note?: string }

/** A file that goes along, from the moment on in which it was chosen. */
export type ComposedFile = { id: string; name: string; size: number; isUploading?: boolean; problem?: string }

export type ComposedFiles = {
  items: ComposedFile[]
  onAdd: (files: File[]) => void
  onRemove: (id: string) => void
  onRetry: (id: string) => void
}

export type AssistMode = 'edit' | 'write_prompt'

export type AssistChoice = {
  mode: AssistMode
  subAction?: string
  tone?: string
  language?: string
  /** What the person wants from the mail. */
  outcome?: string
}

export type ComposerAssist = {
  modes: AssistMode[]
  /** Answers nothing where the person has been told already why there is none. */
  run: (
    request: AssistChoice & { currentSubject: string; currentBody: string },
  ) => Promise<{ subject?: string; body?: string } | undefined>
}

/** What AI answers as a text of the mail: markup is cleaned, plain text keeps its lines. */
export const assistedBody = (answer = ''): string =>
  answer.includes('<') ? cleanHtml(answer) : escapeMarkup(answer).replace(/\r?\n/g, '<br>')

/** The addresses in a typed or pasted text, such as "Ingrid <ingrid@nordhem.example>; henrik@nordhem.example", and the rest. */
export function readAddresses(text: string): { addresses: string[]; rest: string } {
  const parts = text.split(/[,;\n\t]/).map((part) => part.trim())
  const addressOf = (part: string) => /<([^<>]+)>\s*$/.exec(part)?.[1]?.trim() ?? part
  return {
    addresses: parts.map(addressOf).filter(isEmail),
    rest: parts.filter((part) => part && !isEmail(addressOf(part))).join(', '),
  }
}

/** The addresses together, each once. */
export function joinAddresses(present: string[], added: string[]): string[] {
  const known = new Map([...present, ...added].toReversed().map((address) => [address.toLowerCase(), address]))
  return [...known.values()].toReversed()
}
