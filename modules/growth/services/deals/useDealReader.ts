import { useQueryClient } from '@tanstack/react-query'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { DealReader } from './dealsData'

/** Who asks for deals, and which texts mean which stage there. */
export function useDealReader(): DealReader {
  return { queryClient: useQueryClient(), workspaceId: useWorkspaceId(), mappings: useDealStageMappings() }
}
