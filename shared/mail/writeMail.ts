import { getOmnarSession } from '~/packages/db/sessionStore'
import { createObservable } from '~/shared/editor/observable'
import { typeAhead } from '~/shared/writing/typeAhead'

export type MailToWrite = {
  /** Addresses, with commas between them; the same for `cc` and `bcc`. */
  to?: string
  cc?: string
  bcc?: string
  /** Whose address that is. */
  name?: string
  subject?: string
  /** Markup with which the text begins. */
  body?: string
  /** Markup below the text: what is answered or forwarded. */
  quote?: string
  /** The mailbox that it goes out from, where that is not up to the person. */
  mailboxId?: string
  /** The mail that it answers: its id, its Message-ID and its conversation. */
  answers?: { id: string; header: string | null; threadId: string | null }
  /** Files of another mail that go along. */
  forwards?: string
  /** The draft that is gone on with. */
  draftId?: string
  /** The customer records on whose pages it is written: the mail then stands in their history. */
  contactId?: string
  dealId?: string
}

export type AskedMail = MailToWrite & { id: string; workspaceId: string }

/** The mail that is being written over the page in view. */
export const askedMail = createObservable<AskedMail | undefined>(undefined)

/** The id of the mail for which a draft is wanted as soon as it opens. Opened again later, it stays as it was left. */
export const draftWish: { current?: string } = {}

/** Opens a mail beside the page. It stays open while the person goes to other pages. */
export function writeMail(mail: MailToWrite = {}, { isDrafted = false } = {}): void {
  typeAhead()
  const id = crypto.randomUUID()
  draftWish.current = isDrafted ? id : undefined
  askedMail.set({ ...mail, id, workspaceId: getOmnarSession()?.tenant_id ?? '' })
}
