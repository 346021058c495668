import type { Sql } from '~/backend/server/database/database'

type Work = { name: string; payload: Record<string, string>; key?: string }

/** Whether somebody has paused the automations of a workspace. The job that asks is then done again once the pause has ended. */
export async function isHeld(sql: Sql, workspaceId: string, { name, payload, key }: Work): Promise<boolean> {
  const [answer] = await sql.query<{ is_held: boolean }>('select internal.hold_automation($1, $2, $3, $4) as is_held', [
    workspaceId,
    name,
    JSON.stringify(payload),
    key ?? null,
  ])
  return answer?.is_held ?? false
}
