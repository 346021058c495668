import { useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { LegalEntity } from './companies'
import { companiesQuery } from './companiesQuery'

const none: LegalEntity[] = []

export function useWorkspaceEntities() {
  const { data, isPending, error } = useQuery(companiesQuery(useWorkspaceId()))
  return { entities: data ?? none, isLoading: isPending, error }
}
