import type { AskedMail } from '~/modules/mail/services/writeMail'
import { localText, readJson } from '~/packages/db/textStore'
import type { ComposedMail } from '~/shared/writing/composer/composedMail'

const storeKey = 'zorvex:mails'
const mostKept = 20

/** With the mailbox that was chosen for it, and whether its signature was removed. */
export type KeptMail = ComposedMail & { mailboxId?: string; isUnsigned?: boolean }
type Kept = { place: string; asked: AskedMail; mail: KeptMail }
type Store = { mails: Kept[]; open?: string }

const read = (): Store => readJson<Store>(localText.get(storeKey)) ?? { mails: [] }
const write = (store: Store) => void localText.set(storeKey, JSON.stringify(store))

/** Where a mail was begun. Whoever begins there again goes on with it. */
export const placeOf = ({ workspaceId, dealId = '', to = '' }: AskedMail): string =>
  `${workspaceId} ${dealId} ${to.toLowerCase()}`

export const keptMail = (asked: AskedMail): KeptMail | undefined =>
  read().mails.find(({ place }) => place === placeOf(asked))?.mail

/** Keeps what is written in this browser until it is sent or thrown away. */
export function keepMail(asked: AskedMail, mail: KeptMail): void {
  const place = placeOf(asked)
  const others = read().mails.filter((kept) => kept.place !== place)
  write({ mails: [{ place, asked, mail }, ...others].slice(0, mostKept), open: place })
}

export function forgetMail(asked: AskedMail): void {
  const { mails, open } = read()
  const place = placeOf(asked)
  write({ mails: mails.filter((kept) => kept.place !== place), open: open === place ? undefined : open })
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
