import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useDealStageMappings } from '~/modules/growth/services/useDealStageMappings'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { ListState } from '~/shared/records/recordList'
import { dealsPageQuery, type DealReader } from './dealsData'
import { useDealChanges } from './useDealChanges'

/** Who asks for deals, and which texts mean which stage there. */
export function useDealReader(): DealReader {
  return { queryClient: useQueryClient(), workspaceId: useWorkspaceId(), mappings: useDealStageMappings() }
}

/** The deals of a workspace: one page of them, and changing them. */
export function useDealsPipeline(state: ListState) {
  const reader = useDealReader()
  return { page: useQuery(dealsPageQuery(reader, state)), ...useDealChanges() }
}
