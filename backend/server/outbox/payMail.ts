import type { Sql } from '~/backend/server/database/database'
import { limits, spendToday } from '~/backend/server/limits'

/**
 * Counts a mail that leaves in our name for a company; false where its day has no more. Anybody can make one to write to many strangers,
 * and others would no longer take the mail of anybody here.
 */
export async function payMail(database: Sql, workspaceId: string): Promise<boolean> {
  const [company] = await database.query<{ isNew: boolean }>('select internal.is_new_company($1) as "isNew"', [
    workspaceId,
  ])
  const { newCompany, company: usual } = limits.mailsInDay
  return spendToday(database, 'mailsInDay', workspaceId, 1, company?.isNew ? newCompany : usual)
}
