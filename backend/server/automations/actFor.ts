import { identityValues, service, type Database, type Sql } from '~/backend/server/database/database'

const become = `select set_config('role', $1, true), set_config('request.jwt.claims', $2, true)`

type Acting<T, Answer> = {
  personId: string
  /** The automations that led here: events remember them. */
  automations: string[]
  /** Works under the rights of the person. */
  work: (sql: Sql) => Promise<T>
  /** Works as the backend itself, in the same transaction. */
  afterwards: (sql: Sql, result: T) => Promise<Answer>
}

/** Acts for somebody who is not here: in a session that begins and ends with the transaction, so that nobody else can use it. */
export async function actFor<T, Answer>(
  database: Database,
  { personId, automations, work, afterwards }: Acting<T, Answer>,
): Promise<Answer> {
  return database.transaction(service, async (sql) => {
    const [session] = await sql.query<{ id: string }>(
      `insert into auth.sessions (user_id, aal) select id, 'aal2' from auth.users where id = $1
       returning id, set_config('zorvex.automations', $2, true)`,
      [personId, automations.join()],
    )
    const claims = { sub: personId, role: 'authenticated', aal: 'aal2', session_id: session?.id }
    await sql.query(become, identityValues({ role: 'authenticated', claims }))
    const result = await work(sql)
    await sql.query(become, identityValues(service))
    await sql.query('delete from auth.sessions where id = $1', [session?.id])
    return afterwards(sql, result)
  })
}
