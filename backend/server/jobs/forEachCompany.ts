import type { Sql } from '~/backend/server/database/database'
import { atWork } from '~/backend/server/functions/atWork'
import type { JobCall } from './job'

const tookTooLong = (error: unknown) => error instanceof Error && 'code' in error && error.code === '57014'

/**
 * Does the same for each company that a query names by `id`, in a transaction of its own: one that has too much keeps nothing from
 * the others. Where `work` answers true there is more to do, after the others had their turn. What goes wrong is thrown at the end.
 * What took too long stands among the jobs that are stuck.
 */
export async function forEachCompany(
  { asService }: JobCall,
  query: string,
  work: (sql: Sql, id: string) => Promise<unknown>,
): Promise<void> {
  const failures: unknown[] = []
  const tooLong: string[] = []
  let waiting = await asService((sql) => sql.query<{ id: string }>(query))
  while (waiting.length > 0) {
    const unfinished: typeof waiting = []
    for (const company of waiting) {
      try {
        // oxlint-disable-next-line no-await-in-loop -- one after the other, so that people are served in between
        if ((await asService((sql) => work(sql, company.id))) === true) unfinished.push(company)
      } catch (error) {
        // To try again at once would keep others waiting: its next turn comes with that of all.
        if (tookTooLong(error)) tooLong.push(company.id)
        else failures.push(error)
      }
    }
    waiting = unfinished
  }
  const noted = [atWork.getStore()?.name, query, tooLong]
  await asService((sql) => sql.query('select internal.note_too_long($1, $2, $3)', noted))
  if (failures.length > 0) throw failures[0]
}
