import { useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { reasonOf } from '~/shared/notices/reasonOf'
import { createSalesPortal, type NewShop } from '~/modules/brand/services/portals/salesPortals'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { usePortalRoutes } from './portals'

/** Begins a shop in the currency of the workspace, and answers where its products are added. */
export function useNewShop() {
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const currency = useWorkspaceCurrency()
  const { salesPortalEditorPath } = usePortalRoutes()
  const [problem, setProblem] = useState<string>()
  async function create(shop: Omit<NewShop, 'workspaceId' | 'currency'>): Promise<string | undefined> {
    if (!currency) return undefined
    setProblem(undefined)
    try {
      await createSalesPortal({ ...shop, workspaceId, currency })
    } catch (error) {
      setProblem(reasonOf(error))
      return undefined
    }
    await queryClient.invalidateQueries({ queryKey: ['sales-portals'] })
    return `${salesPortalEditorPath(shop.id)}?tab=products&new=1`
  }
  return { create, problem, isReady: currency !== undefined }
}
