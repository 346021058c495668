import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'

/** How the platform runs and what it costs is for operators whose role includes either. */
export async function requirePlatformView({ asCaller, userId }: FunctionCall): Promise<void> {
  const [role] = await asCaller((sql) => sql.query<{ may: boolean }>('select sees_platform() as may'))
  if (!userId || !role?.may) throw new FunctionProblem(403, 'Your role on the platform does not include this')
}
