import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'

export const teamQuery = queryOptions({
  queryKey: ['team'],
  queryFn: async ({ signal }) => {
    const { data } = await backendClient
      .from('profiles')
      .select('user_id,display_name,job_title')
      .order('display_name')
      .abortSignal(signal)
      .throwOnError()
    return data
  },
})
