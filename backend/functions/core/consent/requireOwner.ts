import type { Owner, OutsideService } from '~/backend/server/connections/outsideService'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { isProviderAvailableForBrand } from '~/packages/core/connections/brands'

/**
 * Members connect their own accounts, administrators those of the workspace, and all of an enterprise. Everyone reads.
 * Answers the workspace.
 */
export async function requireOwner(
  { asCaller }: Pick<FunctionCall, 'asCaller'>,
  service: OutsideService,
  owner: Owner,
  workspaceId: string | undefined,
  isReading = false,
): Promise<string> {
  if (!workspaceId) throw new FunctionProblem(400, 'workspaceId: say which workspace is meant')
  if (!service.connectedBy.includes(owner)) throw new FunctionProblem(400, `${service.title} is not connected this way`)
  const [place] = await asCaller((sql) =>
    sql.query<{ is_admin: boolean; is_enterprise: boolean | null; brand: string | null }>(
      `select id in (select my_workspaces('admin', 'manage')) as is_admin, is_enterprise, brand_slug as brand
       from workspaces where id = $1 and id in (select my_workspaces())`,
      [workspaceId],
    ),
  )
  if (!place) throw new FunctionProblem(403, 'You do not belong to this workspace')
  if (isReading) return workspaceId
  if (!place.is_admin && (owner === 'workspace' || place.is_enterprise)) {
    throw new FunctionProblem(403, 'Only administrators can connect services here')
  }
  if (place.brand && !isProviderAvailableForBrand(new Map([['', service]]), '', place.brand)) {
    throw new FunctionProblem(403, `${service.title} is not offered here`)
  }
  return workspaceId
}

/** Some services are not for everybody. Whoever has connected one before may still end that. */
export async function refuseClosed(
  { asCaller }: Pick<FunctionCall, 'asCaller'>,
  { closedBy }: OutsideService,
  workspaceId: string,
): Promise<void> {
  if (!closedBy) return
  const [answer] = await asCaller((sql) =>
    sql.query<{ reason: string | null }>(`select ${closedBy}($1) as reason`, [workspaceId]),
  )
  if (answer?.reason) throw new FunctionProblem(403, answer.reason)
}
