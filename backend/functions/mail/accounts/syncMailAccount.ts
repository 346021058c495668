import type { Backend } from '~/backend/server/backend'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo, type Connection } from '~/backend/server/connections/connectionTo'
import { service } from '~/backend/server/database/database'
import { receiveMail } from '~/backend/server/mail/receiveMail'
import { saveFiles, storeFiles } from '~/backend/server/mail/storeFiles'
import {
  firstLink,
  LostPlace,
  readMailPage,
  readOutsideFiles,
  readOutsideMail,
  readWholeMail,
  type MailPage,
  type OutsideMail,
} from './microsoftMail'

type Account = {
  id: string
  workspace_id: string
  user_id: string
  mailbox_id: string
  next_link: string | null
  blocked: string[]
}

const find = `
  select a.id, a.workspace_id, a.user_id, a.mailbox_id, a.next_link,
    coalesce(s.block_attachment_types, '{exe,bat,cmd,scr,pif}') as blocked
  from mail_email_accounts a left join mail_spam_settings s on s.workspace_id = a.workspace_id
  where a.id = $1 and a.provider = 'microsoft'`

/** The provider answers so many requests of one account at a time. */
const atOnce = 4

/** Brings one mail into its mailbox. */
async function keep(backend: Backend, connection: Connection, account: Account, found: OutsideMail): Promise<void> {
  const [known] = await backend.database.query(
    'select id from mail_messages where mailbox_id = $1 and message_id_header = $2 limit 1',
    [account.mailbox_id, found.mail.messageId],
  )
  if (known) {
    // What was read there needs nobody here. The other way round it stays read.
    if (found.mail.earlier?.isRead) {
      await backend.database.query(
        'update mail_messages set is_read = true where mailbox_id = $1 and message_id_header = $2 and not is_read',
        [account.mailbox_id, found.mail.messageId],
      )
    }
    return
  }
  const files = found.hasFiles ? await readOutsideFiles(connection, found) : []
  const stored = await storeFiles(backend, account.workspace_id, files, { block_attachment_types: account.blocked })
  await backend.database.transaction(service, async (sql) => {
    const mailbox = { id: account.mailbox_id, workspace_id: account.workspace_id }
    await receiveMail(sql, mailbox, { ...found.mail, files: await saveFiles(sql, stored) })
  })
}

/** Keeps a page, and answers how many of its mails cannot be read: they hold up none of the others. */
async function keepPage(
  backend: Backend,
  connection: Connection,
  account: Account,
  { mails }: MailPage,
): Promise<number> {
  let unread = 0
  for (let start = 0; start < mails.length; start += atOnce) {
    // oxlint-disable-next-line no-await-in-loop -- few at a time
    await Promise.all(
      mails.slice(start, start + atOnce).map(async (changed) => {
        const found = readOutsideMail(await readWholeMail(connection, changed))
        if (found === undefined) unread++
        if (found) await keep(backend, connection, account, found)
      }),
    )
  }
  return unread
}

/** So many pages in one run. The next one goes on there, and others have their turn between them. */
const pagesInRun = 10

/** Reads what has changed in an outside account since the last time. Answers whether more is waiting. */
export async function syncMailAccount(backend: Backend, id: string): Promise<boolean> {
  const [account] = await backend.database.query<Account>(find, [id])
  if (!account) return false
  const tell = (status: string) =>
    backend.database.query('update mail_email_accounts set sync_status = $2 where id = $1', [id, status])
  await tell('syncing')
  try {
    const { workspace_id: workspaceId, user_id: userId } = account
    const connection = await connectionTo(backend, 'microsoft-mail', { workspaceId, userId })
    let link = account.next_link ?? firstLink
    for (let pages = 0; pages < pagesInRun; pages++) {
      // oxlint-disable-next-line no-await-in-loop -- each page names the next one
      const page = await readMailPage(connection, link)
      // oxlint-disable-next-line no-await-in-loop
      const unread = await keepPage(backend, connection, account, page)
      link = page.next ?? firstLink
      // oxlint-disable-next-line no-await-in-loop
      await backend.database.query(
        `update mail_email_accounts set next_link = $2, unread_mails = unread_mails + $3, last_synced_at = now(),
           sync_status = case when $4 then 'synced' else sync_status end where id = $1`,
        [id, link, unread, page.isLast],
      )
      if (page.isLast) return false
    }
    return true
  } catch (error) {
    if (error instanceof LostPlace) {
      await backend.database.query('update mail_email_accounts set next_link = null, unread_mails = 0 where id = $1', [
        id,
      ])
      return true
    }
    const isOver = error instanceof ConnectionProblem && ['missing', 'expired'].includes(error.trouble)
    await tell(isOver ? 'expired' : 'failed')
    if (isOver) return false
    throw error
  }
}
