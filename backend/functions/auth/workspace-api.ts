import * as v from 'valibot'
import type { Sql } from '~/backend/server/database/database'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

type Action = {
  /** What a member needs for it; without a module every member may. So may operators who look after people. */
  module?: string
  level?: string
  run: (sql: Sql, workspaceId: string, data: unknown) => Promise<object>
}

const accessEnd = v.object({
  user_ids: v.pipe(v.array(v.pipe(v.string(), v.uuid())), v.maxLength(1000)),
  access_ends_at: v.nullable(v.pipe(v.string(), v.isoTimestamp())),
})

const actions: Record<string, Action | undefined> = {
  list_members: {
    async run(sql, workspaceId) {
      const [row] = await sql.query<{ answer: object }>('select get_workspace_members($1) as answer', [workspaceId])
      return row?.answer ?? { members: [] }
    },
  },
  list_groups: {
    async run(sql, workspaceId) {
      const groups = await sql.query(
        `select id, name, description, color,
           array(select user_id from user_group_members where group_id = g.id) as member_ids
         from user_groups g where workspace_id = $1 order by name`,
        [workspaceId],
      )
      return { groups }
    },
  },
  set_member_access_end: {
    module: 'members',
    level: 'manage',
    async run(sql, workspaceId, data) {
      const { success, output } = v.safeParse(accessEnd, data)
      if (!success) throw new FunctionProblem(400, 'Name the members and the moment their access ends')
      const changed = await sql.query(
        `update memberships set access_ends_at = $3
         where workspace_id = $1 and user_id = any ($2) and role <> 'owner' and user_id <> auth.uid() returning id`,
        [workspaceId, output.user_ids, output.access_ends_at],
      )
      return { updated: changed.length }
    },
  },
}

const body = v.object({ action: v.string(), data: v.optional(v.unknown()) })

export const servesVisits = true

/** What pages ask about the people of a workspace: a closed list of actions, each with its own right. */
export default edgeFunction(async ({ request, userId, asCaller, asService }) => {
  if (!userId) throw new FunctionProblem(401, 'Sign in first')
  const workspaceId = new URL(request.url).searchParams.get('tenant_id') ?? ''
  const { action: name, data } = await readBody(request, body)
  const action = Object.hasOwn(actions, name) ? actions[name] : undefined
  if (!action) throw new FunctionProblem(400, `There is no action ${name}`)
  const [right] = await asCaller((sql) =>
    sql.query<{ is_operator: boolean; is_allowed: boolean }>(
      `select operator_may('people.edit') as is_operator, $1 in (select id::text from my_workspaces($2, $3) id) as is_allowed`,
      [workspaceId, action.module, action.level ?? 'view'],
    ),
  )
  if (!right?.is_allowed && !right?.is_operator) throw new FunctionProblem(403, 'You may not do this here')
  const run = (sql: Sql) => action.run(sql, workspaceId, data)
  return right.is_allowed ? asCaller(run) : asService(run)
})
