import { useQuery } from '@tanstack/react-query'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { baseCurrencyQuery } from './currencies'

/** In which all companies together are added up, and the goods that they share are valued. */
export function useBaseCurrency(): string {
  const { data } = useQuery(baseCurrencyQuery(useWorkspaceId()))
  const usual = useWorkspaceCurrency()
  return data ?? usual ?? 'USD'
}
