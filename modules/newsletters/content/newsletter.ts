import type { Json } from '~/packages/db/database.types'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { isSame, joinPages, readPages, type StoredPages, writePages } from '~/shared/builder/pages/builtPages'
import type { PagesWith } from '~/shared/builder/pages/openPages'
import type { Design } from '~/shared/drawing/stored/design'
import { textOf } from '~/packages/core/markup/textOf'

export type MailFacts = {
  subject: string
  /** What an inbox shows beside the subject. */
  previewText: string
  /** For programs that show no markup. Nothing while it follows the mail. */
  ownText?: string
}

/** A newsletter while it is open. */
export type Newsletter = PagesWith<MailFacts>

/** The content of a newsletter as it is stored. */
export type EmailContent = StoredPages & {
  version?: number
  assets?: Json[]
  subject?: string
  previewText?: string
  plainText?: string
  isOwnText?: boolean
}

/** As wide as lists show a mail. */
export const mailWidth = 640

/** How much of them an inbox shows, in signs. */
export const mailLimits = { subject: 60, previewText: 100 }

/** The words of the mail that it is to look like, in its base. */
export const mailStyles = `body{margin:0;background-color:#ffffff}`

export const emptyNewsletter = (): Newsletter => ({
  pages: [{ id: 'mail', name: '', slug: '', component: '', styles: [], html: '' }],
  styles: mailStyles,
  facts: { subject: '', previewText: '' },
})

export function newsletterOf(project: { content?: Design['content'] | Json }): Newsletter {
  const stored = jsonObject(JSON.parse(JSON.stringify(project.content ?? {}))) as EmailContent
  if (!stored.html && !stored.gjsProject) return emptyNewsletter()
  const { subject, previewText, plainText, isOwnText } = stored
  const facts = { subject: jsonText(subject), previewText: jsonText(previewText) }
  return {
    ...readPages(stored, () => ''),
    facts: isOwnText ? { ...facts, ownText: jsonText(plainText) } : facts,
  }
}

/** The mail as plain text: what somebody wrote, or else what the mail says. */
export const plainTextOf = ({ pages, facts }: Newsletter): string => facts.ownText ?? textOf(pages[0]?.html ?? '')

export function writeNewsletter(newsletter: Newsletter): EmailContent {
  const { facts, ...pages } = newsletter
  return {
    version: 1,
    assets: [],
    ...writePages(pages),
    subject: facts.subject,
    previewText: facts.previewText,
    plainText: plainTextOf(newsletter),
    isOwnText: facts.ownText !== undefined,
  }
}

/** A mail has one page: only one of two can have changed it. */
export function joinNewsletters(base: Newsletter, own: Newsletter, theirs: Newsletter): Newsletter | undefined {
  const pages = joinPages(base, own, theirs)
  if (!pages) return undefined
  if (isSame(own.facts, base.facts)) return { ...pages, facts: theirs.facts }
  return isSame(theirs.facts, base.facts) ? { ...pages, facts: own.facts } : undefined
}
