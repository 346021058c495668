import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { createSalesPortal, type NewShop } from '~/modules/brand/services/portals/salesPortals'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { errorMessageOf } from '~/packages/db/backendError'
import { usePortalRoutes } from './portals'

/** Begins a shop in the currency of the workspace, and opens it at its products. */
export function useNewShop() {
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const currency = useWorkspaceCurrency() ?? 'USD'
  const { salesPortalEditorPath } = usePortalRoutes()
  const [problem, setProblem] = useState<string>()
  async function create(shop: Omit<NewShop, 'workspaceId' | 'currency'>): Promise<boolean> {
    setProblem(undefined)
    try {
      await createSalesPortal({ ...shop, workspaceId, currency })
    } catch (error) {
      setProblem(errorMessageOf(error))
      return false
    }
    await queryClient.invalidateQueries({ queryKey: ['sales-portals'] })
    await navigate(`${salesPortalEditorPath(shop.id)}?tab=products&new=1`)
    return true
  }
  return { create, problem }
}
