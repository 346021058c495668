import { queryOptions } from '@tanstack/react-query'
import { callFunction } from '~/packages/db/callFunction'

/** Who carries the calls of a workspace. */
export const telephonyQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['telephony', workspaceId],
    queryFn: () => callFunction('telecom-voice-token', { workspaceId }, 'telephony'),
    enabled: workspaceId !== '',
    staleTime: Infinity,
  })
