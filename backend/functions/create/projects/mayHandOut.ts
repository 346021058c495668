import type { FunctionCall } from '~/backend/server/functions/edgeFunction'

/** Whether the template of a project lets it leave in this way, for whoever was found to have a right to it. */
export async function mayHandOut({ asService }: FunctionCall, projectId: string, act: string): Promise<boolean> {
  const [answer] = await asService((sql) =>
    sql.query<{ may: boolean }>('select may_hand_out($1, $2) as may', [projectId, act]),
  )
  return answer?.may === true
}
