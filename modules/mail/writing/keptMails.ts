import type { AskedMail } from '~/shared/mail/writeMail'
import { splitQuote, withQuote } from '~/packages/core/mail/quoteBlock'
import { localText, readJson } from '~/packages/db/textStore'
import type { ComposedFile, ComposedMail } from '~/shared/writing/composer/composedMail'

const storeKey = 'zorvex:mails'
const mostKept = 20

/** With the mailbox that was chosen for it, whether its signature was removed, and its draft on the server. */
export type KeptMail = ComposedMail & {
  mailboxId?: string
  isUnsigned?: boolean
  draftId: string
  /** The server has all of it, and may have more by now. */
  isSaved?: boolean
  /** The files that go along, for as long as the server can't be asked. */
  files?: ComposedFile[]
  /** The mail whose files have still to be copied. */
  forwards?: string
  /** By this name it was sent once, without an answer. */
  requestId?: string
}
type Kept = { place: string; asked: AskedMail; mail: KeptMail }
type Store = { mails: Kept[]; open?: string }

const read = (): Store => readJson<Store>(localText.get(storeKey)) ?? { mails: [] }
const write = (store: Store) => localText.set(storeKey, JSON.stringify(store))
/** What a mail quotes can be long and never changes, so that no key writes it again. */
const quoteKey = ({ draftId }: KeptMail) => `${storeKey}:quote:${draftId}`

/** Where a mail was begun. Whoever begins there again goes on with it. */
export function placeOf({
  workspaceId,
  draftId,
  answers,
  forwards,
  dealId = '',
  to = '',
  cc = '',
  bcc = '',
}: AskedMail): string {
  if (draftId) return `draft ${draftId}`
  // An answer to all is another mail than one to the sender alone.
  if (answers) return `answer ${answers.id} ${to.toLowerCase()}${cc && `, ${cc.toLowerCase()}`}`
  if (forwards) return `forward ${forwards}`
  return `${workspaceId} ${dealId} ${to.toLowerCase()}${bcc && ` ${bcc.toLowerCase()}`}`
}

/** A mail that was begun elsewhere is also found by its draft. */
const isFor = (asked: AskedMail) => {
  const place = placeOf(asked)
  return (kept: Kept) => kept.place === place || (asked.draftId !== undefined && kept.mail.draftId === asked.draftId)
}

export function keptMail(asked: AskedMail): KeptMail | undefined {
  const mail = read().mails.find(isFor(asked))?.mail
  return mail && { ...mail, bodyHtml: withQuote(mail.bodyHtml, localText.get(quoteKey(mail)) ?? '') }
}

/** Keeps what is written in this browser until it is sent or thrown away. */
export function keepMail(asked: AskedMail, mail: KeptMail): void {
  const place = placeOf(asked)
  const isIt = isFor(asked)
  const others = read().mails.filter((kept) => !isIt(kept))
  const { text, quote } = splitQuote(mail.bodyHtml)
  if (quote && localText.get(quoteKey(mail)) !== quote) localText.set(quoteKey(mail), quote)
  const mails = [{ place, asked: { ...asked, quote: undefined }, mail: { ...mail, bodyHtml: text } }, ...others]
  for (const dropped of mails.slice(mostKept)) localText.remove(quoteKey(dropped.mail))
  // An older version would be taken for the newest one.
  if (!write({ mails: mails.slice(0, mostKept), open: place })) write({ mails: others })
}

/** The server has all of it now. */
export function markSaved(asked: AskedMail): void {
  const store = read()
  const isIt = isFor(asked)
  const mails = store.mails.map((kept) => (isIt(kept) ? { ...kept, mail: { ...kept.mail, isSaved: true } } : kept))
  write({ ...store, mails })
}

export function forgetMail(asked: AskedMail): void {
  const { mails, open } = read()
  const isIt = isFor(asked)
  for (const kept of mails.filter(isIt)) localText.remove(quoteKey(kept.mail))
  write({ mails: mails.filter((kept) => !isIt(kept)), open: open === placeOf(asked) ? undefined : open })
}

/** The mail is put aside: it does not come back by itself. */
export function closeMail(): void {
  write({ mails: read().mails })
}

/** The mail that was open when the page was left. */
export function openMailOf(workspaceId: string): AskedMail | undefined {
  const { mails, open } = read()
  const asked = mails.find(({ place }) => place === open)?.asked
  return asked?.workspaceId === workspaceId ? asked : undefined
}
