import { queryOptions } from '@tanstack/react-query'
import { backendKey, functionsAddress } from '~/packages/db/backendSettings'
import { applyRegionHeader } from '~/packages/db/routingRegion'

/** Whose a project is; `project-lookup` tells no more to those who may not open it. */
export type ProjectOwner = { workspace_id: string | null; created_by: string | null }

/** Null for a project that does not exist. */
export async function lookUpProject(id: string, signal?: AbortSignal): Promise<ProjectOwner | null> {
  const answer = await fetch(`${functionsAddress}/project-lookup?id=${encodeURIComponent(id)}`, {
    headers: applyRegionHeader({ apikey: backendKey }),
    signal,
  })
  if (answer.status === 404) return null
  if (!answer.ok) throw new Error(`project-lookup answered ${answer.status}`)
  return answer.json()
}

export const projectOwnerQuery = (id: string) =>
  queryOptions({
    queryKey: ['design-tenant-lookup', id],
    queryFn: ({ signal }) => lookUpProject(id, signal),
    enabled: id !== '',
    staleTime: 300_000,
  })

const workspaces = new Map<string, Promise<string | null>>()

/** The workspace of a design, asked for once however many wait for it. A new design may only be on its way there. */
export function lookupDesignWorkspace(designId: string): Promise<string | null> {
  const known = workspaces.get(designId)
  if (known) return known
  const asked = lookUpProject(designId)
    .then((owner) => owner?.workspace_id ?? null)
    .catch(() => null)
    .then((workspaceId) => {
      if (!workspaceId) workspaces.delete(designId)
      return workspaceId
    })
  workspaces.set(designId, asked)
  return asked
}

/** The workspace that something made in a design belongs to. */
export async function resolveAssetWorkspace(asset: { explicit?: string | null; designId?: string | null }) {
  return asset.explicit || (asset.designId ? await lookupDesignWorkspace(asset.designId) : null)
}
