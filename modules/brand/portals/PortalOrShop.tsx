import { useQuery } from '@tanstack/react-query'
import { Navigate, useParams } from 'react-router'
import { salesPortalsQuery } from '~/modules/brand/services/portals/salesPortals'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { PortalBuilder } from './builder/PortalBuilder'
import { usePortalRoutes } from './portals'

/** Portals and shops have their addresses below the same one among the customers. */
export function PortalOrShop() {
  const { id = '' } = useParams()
  const { salesPortalEditorPath } = usePortalRoutes()
  const shops = useQuery(salesPortalsQuery(useWorkspaceId()))
  if (shops.data?.some((shop) => shop.id === id)) return <Navigate to={salesPortalEditorPath(id)} replace />
  return shops.isPending ? null : <PortalBuilder />
}
