import type { Sql } from '~/backend/server/database/database'
import { companyLines } from './companyLines'
import { customersOf, namesOf } from './customers'
import type { MailToSend } from './mailToSend'
import { senderOf } from './sender'
import { filesOf, type Composed } from './storeMail'

/** A mail with all that belongs to it, as far as its writer may use that. */
export async function composeMail(sql: Sql, mail: MailToSend, userId: string, address: string): Promise<Composed> {
  const sender = await senderOf(sql, mail, userId)
  const [isOwnDraft] = await sql.query('select id from mail_messages where id = $1 and is_draft', [
    mail.draftId ?? null,
  ])
  return {
    mail,
    hasDraft: isOwnDraft !== undefined,
    sender,
    html: await companyLines(sql, mail, sender, userId, address),
    customers: await customersOf(sql, mail),
    names: await namesOf(sql, mail),
    files: await filesOf(sql, mail),
  }
}
