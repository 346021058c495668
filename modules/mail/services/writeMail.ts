import { getOmnarSession } from '~/packages/db/sessionStore'
import { createObservable } from '~/shared/editor/observable'

export type MailToWrite = {
  /** Addresses, with commas between them. */
  to?: string
  /** Whose address that is. */
  name?: string
  subject?: string
  /** The customer records on whose pages it is written: the mail then stands in their history. */
  contactId?: string
  dealId?: string
}

export type AskedMail = MailToWrite & { id: string; workspaceId: string }

/** The mail that is being written over the page in view. */
export const askedMail = createObservable<AskedMail | undefined>(undefined)

/** Opens a mail beside the page. It stays open while the person goes to other pages. */
export function writeMail(mail: MailToWrite = {}): void {
  askedMail.set({ ...mail, id: crypto.randomUUID(), workspaceId: getOmnarSession()?.tenant_id ?? '' })
}
