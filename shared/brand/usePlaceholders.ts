import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import type { BrandPlaceholder } from './placeholders'
import {
  clearPlaceholderValue,
  myPlaceholderValuesQuery,
  placeholdersQuery,
  setPlaceholderValue,
} from './placeholdersData'

const none: BrandPlaceholder[] = []

/** The places in templates that the workspace has named, the newest first. */
export function useWorkspacePlaceholders(workspaceId: string, kind?: string) {
  const { data: placeholders = none, isLoading } = useQuery(placeholdersQuery(workspaceId, kind))
  return { placeholders, isLoading }
}

function usePlaceholderChange<Change extends { workspaceId: string }>(
  list: string,
  mutationFn: (change: Change) => Promise<unknown>,
) {
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn,
    onSettled: (_answer, _error, { workspaceId }) => queryClient.invalidateQueries({ queryKey: [list, workspaceId] }),
  })
}

/** What the person has written in those places. */
export function useMyPlaceholderValues(workspaceId: string) {
  const { data: values = [], isLoading } = useQuery(myPlaceholderValuesQuery(workspaceId, useUserId()))
  return {
    values,
    valuesByPlaceholderId: new Map(values.map((row) => [row.placeholder_id, row])),
    isLoading,
  }
}

export const useSetPlaceholderValue = () => usePlaceholderChange('workspace-placeholder-values', setPlaceholderValue)

export const useClearPlaceholderValue = () =>
  usePlaceholderChange('workspace-placeholder-values', clearPlaceholderValue)
