import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'
import { gatewayAddress } from './gatewaySettings'

/** Whether an AI answers, for what can't do without. */
export const aiProviderQuery = queryOptions({
  queryKey: ['ai-provider'],
  queryFn: async () => gatewayAddress !== '' || (await callFunction('ai-proxy', { _action: 'status' }, 'is_connected')),
  staleTime: 5 * 60_000,
})
