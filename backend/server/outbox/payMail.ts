import type { Sql } from '~/backend/server/database/database'
import { limits, spendToday } from '~/backend/server/limits'

/**
 * Counts a mail that leaves in our name for a company; false where its day has no more. Anybody can make one to write to many strangers,
 * and others would no longer take the mail of anybody here. The last tenth of a day is for single mails.
 */
export async function payMail(database: Sql, workspaceId: string, isToMany = false): Promise<boolean> {
  const ageOf = `select case when internal.is_new_company($1, '1 day') then 'firstDay'
    when internal.is_new_company($1) then 'newCompany' else 'company' end as age`
  const [found] = await database.query<{ age: keyof typeof limits.mailsInDay }>(ageOf, [workspaceId])
  const most = limits.mailsInDay[found?.age ?? 'firstDay']
  return spendToday(database, 'mailsInDay', workspaceId, 1, isToMany ? Math.floor(most * 0.9) : most)
}
