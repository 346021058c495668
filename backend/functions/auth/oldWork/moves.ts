import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

export type Move = { id: string; legacy_workspace_id: string | null; name: string | null; status: string }

/** While it has one of these, a move goes on by itself. */
export const running = ['pending', 'approved', 'in_progress']

/** What a person has asked for so far, one for each old workspace. Where that was deleted here since, it may come again. */
export const movesOf = (sql: Sql, userId: string) =>
  sql.query<Move>(
    `select distinct on (coalesce(r.legacy_workspace_id, r.id::text)) r.id, r.legacy_workspace_id, r.name,
       case when r.status = 'completed' and w.id is null then 'none' else coalesce(r.status, 'none') end as status
     from workspace_migration_requests r left join workspaces w on w.id = r.workspace_id and w.deleted_at is null
     where r.user_id = $1
     order by coalesce(r.legacy_workspace_id, r.id::text), r.created_at desc, r.id`,
    [userId],
  )

/** The address of the caller, if they have shown that it is theirs: what lies there under another one is not for them. */
export async function confirmedAddress({ userId, asCaller, asService }: FunctionCall): Promise<string | undefined> {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const [session] = await asCaller((sql) => sql.query<{ is_whole: boolean }>('select is_session_whole() as is_whole'))
  if (!session?.is_whole) throw new FunctionProblem(401, 'Sign in first')
  const [person] = await asService((sql) =>
    sql.query<{ email: string }>('select email from auth.users where id = $1 and email_confirmed_at is not null', [
      userId,
    ]),
  )
  return person?.email
}
