import { useQuery } from '@tanstack/react-query'
import { projectOwnerQuery } from '~/shared/drawing/media/lookupDesignWorkspace'

/** The workspace that owns a design, which need not be the one worked in; null until it is known. */
export function useDesignWorkspace(designId: string | null): { tenantId: string | null } {
  const { data: owner } = useQuery(projectOwnerQuery(designId ?? ''))
  return { tenantId: owner?.workspace_id ?? null }
}
