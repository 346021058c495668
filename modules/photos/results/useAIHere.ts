import { useQuery } from '@tanstack/react-query'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'

/** Whether this person may use AI, and whether one is connected; undefined while that is not known. */
export function useAIHere(): { mayUse: boolean; isConnected: boolean | undefined } {
  const mayUse = useModuleAccess().canAccess('ai', 'view')
  const { data: isConnected } = useQuery({ ...aiProviderQuery, enabled: mayUse })
  return { mayUse, isConnected }
}
