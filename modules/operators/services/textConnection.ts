import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** Whether text messages leave this copy. */
export const textConnectionQuery = queryOptions({
  queryKey: ['text-connection'],
  queryFn: () => callFunction('text-connection', {}),
  staleTime: 5 * 60_000,
})
