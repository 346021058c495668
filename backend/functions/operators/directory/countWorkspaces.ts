import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

const some = `
  select w.id, internal.count_substance(w.id) from (
    select id from workspaces w left join workspace_substance s on s.workspace_id = w.id
    where w.deleted_at is null and id > $1 and (s.refreshed_at is null or s.refreshed_at < $2)
    order by id limit 20) w order by w.id`

/** Counts what has not been counted since, some at a time, so that others are served in between. */
export async function countWorkspaces(asService: FunctionCall['asService'], since = new Date()): Promise<void> {
  let last: string | undefined = '00000000-0000-0000-0000-000000000000'
  while (last) {
    const after: string = last
    const counted = await asService((sql) => sql.query<{ id: string }>(some, [after, since.toISOString()]))
    last = counted.at(-1)?.id
  }
}
