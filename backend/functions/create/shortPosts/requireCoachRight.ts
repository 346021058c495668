import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** For those who run the platform and have the coach of short posts among their areas. */
export async function requireCoachRight({ asCaller }: FunctionCall, level: 'view' | 'edit'): Promise<void> {
  const asked = 'select operator_may($1) as may'
  const [right] = await asCaller((sql) => sql.query<{ may: boolean }>(asked, [`short_videos.${level}`]))
  if (!right?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
}
